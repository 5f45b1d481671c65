#pragma once
#include <cstdint>

#include "engine/core/service.h"

// The highest bag value ever extracted.
class IExtractionRecord : public Service<IExtractionRecord> {
 public:
  virtual ~IExtractionRecord() = default;
  virtual int64_t BestExtractedBagValue() const = 0;
  virtual bool TrySetBestExtractedBagValue(int64_t value) = 0;  // only a higher one
};
