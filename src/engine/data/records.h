#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/data/fields.h"
#include "engine/data/files.h"

// Saved records as JSON: fields in declaration order, compact, enums as integers. Reading: absent keys keep
// their defaults, unknown keys are ignored, a byte-order mark is accepted; wrong types and damaged text fail
// with a message. Floats read back equal; NaN and infinity are written as 0.
namespace Records {

std::string Write(const std::function<void(FieldVisitor&)>& visit, bool indented);
bool Read(std::string_view json, const std::function<void(FieldVisitor&)>& visit, std::string& failure);

template <Record T>
std::string ToJson(const T& record, bool indented = false) {
  return Write([&](FieldVisitor& visit) { const_cast<T&>(record).VisitFields(visit); }, indented);
}
// On failure the record is as it was.
template <Record T>
bool FromJson(std::string_view json, T& record, std::string& failure) {
  T fresh = record;
  if (!Read(
          json, [&](FieldVisitor& visit) { fresh.VisitFields(visit); }, failure))
    return false;
  record = std::move(fresh);
  return true;
}

// A missing file is no failure: the record keeps its values.
template <Record T>
bool ReadFile(const std::string& path, T& record, std::string& failure) {
  std::string json;
  return !Files::Exists(path) || (Files::Read(path, json, failure) && FromJson(json, record, failure));
}

}  // namespace Records
