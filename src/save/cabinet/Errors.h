#pragma once

#include <stdexcept>

namespace Kas::QuillonCabinet {

struct InvalidOperation : std::logic_error {
  using std::logic_error::logic_error;
};

}  // namespace Kas::QuillonCabinet
