#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

/// HTTP without threads: transfers move on once a frame and answer on a later one.
///
///   auto reply = Http::Get(url, { .timeout = 10 });
///   co_await Until([&] { return reply->done; });
struct HttpReply {
  bool done = false;
  int status = 0;     ///< 0 when no answer came
  std::string error;  ///< why there is none; also for a status of 400 and above
  std::string body;
  float progress = 0;  ///< 0 to 1

  bool Succeeded() const { return done && error.empty(); }
  void Cancel();  ///< it is never done then
  struct Transfer;
  std::shared_ptr<Transfer> transfer;
};

namespace Http {

struct Options {
  float timeout = 30;         ///< seconds for the whole transfer
  size_t largest = 64 << 20;  ///< bytes of a reply; a larger one fails
  std::string file;           ///< where the body goes instead; the file appears when it is complete
  std::vector<std::string> headers;
  int longestSilence = 30;  ///< seconds without a byte after which even a long transfer fails
};
using Form = std::vector<std::pair<std::string, std::string>>;  ///< fields in their order

std::shared_ptr<HttpReply> Get(const std::string& url, Options options = {});
std::shared_ptr<HttpReply> Post(const std::string& url, const Form& form, Options options = {});

/// Only http and https, and never through a shell. False when the address is refused.
bool OpenInBrowser(const std::string& url);
/// Tests hear of opened links instead of a browser.
void SetBrowser(std::function<void(const std::string&)> open);

}  // namespace Http
