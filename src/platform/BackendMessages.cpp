/*
 * Gives a backend error its HTTP status when it is built, and its readable name on demand.
 */
#include "platform/BackendMessages.h"

#include <fmt/core.h>

#include <boost/describe/enum_to_string.hpp>
#include <tuple>

namespace {

std::pair<int, const char*> HttpStatusOf(BackendErrorCode code) {
  using enum BackendErrorCode;
  switch (code) {
    case ConnectionError:
    case TimedOut:
      return {0, "NoAnswer"};
    // An answer did arrive here, and only its content falls short.
    case InvalidReply:
      return {200, "OK"};
    case NotLoggedIn:
    case InvalidTicket:
    case ExpiredAuthToken:
      return {401, "Unauthorized"};
    case InternalError:
      return {500, "InternalServerError"};
    case StorageFull:
      return {507, "InsufficientStorage"};
    case ServiceUnavailable:
      return {503, "ServiceUnavailable"};
    // Whatever is not listed counts as the request's own fault, for example AccountNotFound.
    default:
      return {400, "BadRequest"};
  }
}

}  // namespace

BackendError::BackendError(BackendErrorCode code, std::string message)
    : code(code), message(std::move(message)) {
  std::tie(httpCode, httpStatus) = HttpStatusOf(code);
}

std::string BackendError::Name() const {
  return boost::describe::enum_to_string(code, "Unknown");
}

// An unknown account reads "AccountNotFound (1001): There is no such account."
std::string BackendError::ToString() const {
  return fmt::format("{} ({}): {}", Name(), int(code), message);
}
