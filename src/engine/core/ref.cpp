/*
 * Raises the std::logic_error that ends a dereference of a missing Ref.
 */
#include "engine/core/ref.h"

#include <stdexcept>

void ThrowEmptyRef() { throw std::logic_error("use of an empty Ref"); }
