#pragma once
#include <functional>
#include <string>
#include <string_view>

// An interned text, as cheap to copy and compare as a number: for keys and labels that rules compare often.
// Interned texts are never freed, so use std::string for generated ones.
class Name {
 public:
  constexpr Name() = default;
  Name(std::string_view text) : text_(Intern(text)) {}
  Name(const std::string& text) : Name(std::string_view(text)) {}
  Name(const char* text) : Name(std::string_view(text)) {}

  const std::string& Text() const { return text_ ? *text_ : Empty(); }
  bool IsBlank() const { return !text_; }  // white space alone is blank too
  const void* Identity() const { return text_; }
  bool operator==(const Name&) const = default;

 private:
  static const std::string* Intern(std::string_view text);
  static const std::string& Empty();
  const std::string* text_ = nullptr;
};

template <>
struct std::hash<Name> {
  size_t operator()(const Name& name) const { return std::hash<const void*>()(name.Identity()); }
};
