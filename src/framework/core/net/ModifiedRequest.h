#pragma once

#include "framework/core/net/WebRequest.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::Net {

/// Seconds since 1970 of a date such as "Sat, 10 Jan 2026 12:00:00 GMT"; nothing for any other text.
std::optional<int64_t> getTimeModified(std::string_view text);

struct ModifiedAnswer {
    bool hasArrived = false; ///< whatever the server thought of it says the request's status
    /// Nothing when the file hasn't changed since.
    std::optional<std::string> body;
    /// Of the file, to be asked with the next time; 0 when the server doesn't tell.
    int64_t modified = 0;
};

/// Runs the transfer on this thread. The body comes only when the server's file is newer than `since`, or
/// when the server doesn't tell its age.
ModifiedAnswer getIfModified(WebRequest& request, int64_t since);

} // namespace gorvanBase::Net
