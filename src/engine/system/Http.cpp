/*
 * Runs HTTP transfers on curl's multi interface without threads, and hands links to a browser.
 * Start sets up a transfer and puts its reply into g_active, which keeps it alive while curl holds
 * plain pointers to it. Poll moves all of them on: bytes pass through OnBytes to Receive, which
 * fills the body or a part file, and an ended transfer goes to Finish, which settles the outcome
 * and calls Drop. Cancel goes straight to Drop.
 */
#include "engine/system/Http.h"

#include <curl/curl.h>
#include <fmt/core.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/core/Utf8.h"
#include "engine/scene/World.h"

// What one reply needs while it is under way. Drop takes the easy handle out of the multi handle
// before this is destroyed.
struct HttpReply::Transfer {
  CURL* easy = curl_easy_init();
  curl_slist* headers = nullptr;
  Http::Options options;
  std::string partFile;  // takes the place of options.file in the end
  std::ofstream file;
  size_t received = 0;
  std::string refusal;  // why the transfer was given up here

  Transfer() = default;
  Transfer(const Transfer&) = delete;
  ~Transfer() {
    // The handle goes before the headers, since curl does not copy that list. A part file that
    // still has its name here was never completed.
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
    std::error_code ignored;
    if (!partFile.empty()) std::filesystem::remove(partFile, ignored);
  }

  template <class Value>
  void Set(CURLoption option, Value value) {
    // curl reads the value as a variadic argument, so its type must be exactly what the option
    // expects: 1L, not 1.
    curl_easy_setopt(easy, option, value);
  }
  template <class Value>
  Value Get(CURLINFO key) const {
    Value value{};
    curl_easy_getinfo(easy, key, &value);
    return value;
  }
  int Status() const { return int(Get<long>(CURLINFO_RESPONSE_CODE)); }
  // Returns false so that a caller can refuse and report failure in one expression.
  bool Refuse(std::string reason) {
    refusal = std::move(reason);
    return false;
  }

  bool Receive(std::string_view bytes, std::string& body);
  void OpenFile();
  void CompleteFile();
};

namespace Http {

namespace {

/// The transfers that are going on. Whoever asked may have dropped his reply: a report is sent all the same.
std::vector<std::shared_ptr<HttpReply>> g_active;

void Poll();

CURLM* Multi() {
  static CURLM* const multi = [] {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    // Runs once, with the first transfer; from then on Poll is called by the world.
    World::AddAfterInput(Poll);
    return curl_multi_init();
  }();
  return multi;
}

size_t OnBytes(const char* bytes, size_t, size_t count, void* reply) {
  auto& self = *static_cast<HttpReply*>(reply);
  // Any count other than the one given makes curl end the transfer with a write error.
  return self.transfer->Receive({bytes, count}, self.body) ? count : 0;
}

/// Ends a transfer whatever its state; its reply may be gone afterwards.
void Drop(HttpReply& reply) {
  curl_multi_remove_handle(Multi(), reply.transfer->easy);
  reply.transfer = nullptr;
  // Comes last, because this may free the reply.
  std::erase_if(g_active, [&](const auto& active) { return active.get() == &reply; });
}

void Finish(HttpReply& reply, CURLcode result) {
  HttpReply::Transfer& transfer = *reply.transfer;
  reply.status = transfer.Status();
  // Before the refusal is looked at, since completing the file can itself be refused.
  if (result == CURLE_OK && reply.status < 400) transfer.CompleteFile();

  // Our own reason comes first: a reply that grew too large reaches curl as a mere write error,
  // which would tell the player nothing.
  if (!transfer.refusal.empty())
    reply.error = transfer.refusal;
  else if (result != CURLE_OK)
    reply.error = curl_easy_strerror(result);
  else if (reply.status >= 400)
    reply.error = fmt::format("the server answered {}", reply.status);
  else
    reply.progress = 1;
  reply.done = true;
  // Neither the reply nor its transfer may be touched after this.
  Drop(reply);
}

void Poll() {
  if (g_active.empty()) return;
  int running = 0, waiting = 0;
  curl_multi_perform(Multi(), &running);
  while (const CURLMsg* message = curl_multi_info_read(Multi(), &waiting)) {
    if (message->msg != CURLMSG_DONE) continue;
    HttpReply* reply = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &reply);
    // The result is passed by value: curl's message is no longer valid once Finish has removed the
    // handle.
    Finish(*reply, message->data.result);
  }
  for (const auto& reply : g_active) {
    const auto total = reply->transfer->Get<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
    // 256 of 1024 bytes give 0.25. Without a known length the progress stays as it was.
    if (total > 0) reply->progress = std::min(1.f, float(reply->transfer->received) / float(total));
  }
}

bool IsSecure(const std::string& url) {
  return Utf8::ToLower(url.substr(0, 8)) == "https://";
}

// A form, even an empty one, makes this a POST; null makes it a GET. Nothing is sent until Poll
// runs.
std::shared_ptr<HttpReply> Start(const std::string& url, Options options, const std::string* form) {
  auto reply = std::make_shared<HttpReply>();
  reply->transfer = std::make_shared<HttpReply::Transfer>();
  HttpReply::Transfer& transfer = *reply->transfer;
  transfer.Set(CURLOPT_PRIVATE, reply.get());
  transfer.Set(CURLOPT_URL, url.c_str());
  transfer.Set(CURLOPT_PROTOCOLS_STR, "http,https");
  // What begins in private ends there: content comes this way, and nobody may slip in his own.
  transfer.Set(CURLOPT_REDIR_PROTOCOLS_STR, IsSecure(url) ? "https" : "http,https");
  transfer.Set(CURLOPT_FOLLOWLOCATION, 1L);
  transfer.Set(CURLOPT_MAXREDIRS, 5L);
  transfer.Set(CURLOPT_SSL_VERIFYPEER, 1L);
  transfer.Set(CURLOPT_SSL_VERIFYHOST, 2L);
  // 1.5 seconds become 1500 milliseconds.
  transfer.Set(CURLOPT_TIMEOUT_MS, long(options.timeout * 1000));
  transfer.Set(CURLOPT_CONNECTTIMEOUT, long(options.longestSilence));
  transfer.Set(CURLOPT_LOW_SPEED_TIME, long(options.longestSilence));
  transfer.Set(CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes a second
  transfer.Set(CURLOPT_NOSIGNAL, 1L);
  transfer.Set(CURLOPT_BUFFERSIZE, 512L << 10);  // it reads one buffer a frame
  transfer.Set(CURLOPT_WRITEFUNCTION, OnBytes);
  transfer.Set(CURLOPT_WRITEDATA, reply.get());
  if (form) {
    // The size must be set first: curl copies the form in the next call and would otherwise
    // measure it only up to a zero byte.
    transfer.Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(form->size()));
    transfer.Set(CURLOPT_COPYPOSTFIELDS, form->c_str());
  }
  transfer.headers = curl_slist_append(nullptr, "Expect:");  // long forms would wait for the server's leave
  for (const std::string& header : options.headers)
    transfer.headers = curl_slist_append(transfer.headers, header.c_str());
  transfer.Set(CURLOPT_HTTPHEADER, transfer.headers);

  // Moved only now, as the headers were read from it above. Receive needs the limit and the file
  // name later.
  transfer.options = std::move(options);
  curl_multi_add_handle(Multi(), transfer.easy);
  g_active.push_back(reply);
  return reply;
}

std::string Escape(const std::string& text) {
  const std::unique_ptr<char, void (*)(void*)> escaped(
      curl_easy_escape(nullptr, text.data(), int(text.size())), curl_free);
  return escaped ? escaped.get() : "";
}

bool OpenWithDesktop(const std::string& url) {
  static std::vector<pid_t> openers;
  // waitpid gives 0 while a program still runs. Collecting the ended ones here leaves no zombies,
  // and the game never waits for a browser.
  std::erase_if(openers, [](pid_t opener) { return waitpid(opener, nullptr, WNOHANG) != 0; });

  std::string program = "xdg-open", address = url;
  char* const arguments[] = {program.data(), address.data(), nullptr};
  pid_t opener = 0;
  if (posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
  openers.push_back(opener);
  return true;
}

std::function<void(const std::string&)> g_browser;

}  // namespace

std::shared_ptr<HttpReply> Get(const std::string& url, Options options) {
  return Start(url, std::move(options), nullptr);
}

std::shared_ptr<HttpReply> Post(const std::string& url, const Form& form, Options options) {
  std::string body;
  // The fields a = "1 2" and b = "x&y" become a=1%202&b=x%26y.
  for (const auto& [name, value] : form)
    body += (body.empty() ? "" : "&") + Escape(name) + '=' + Escape(value);
  return Start(url, std::move(options), &body);
}

bool OpenInBrowser(const std::string& url) {
  const bool hasBlanks =
      std::any_of(url.begin(), url.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
  if (hasBlanks || !(IsSecure(url) || Utf8::ToLower(url.substr(0, 7)) == "http://")) return false;
  if (!g_browser) return OpenWithDesktop(url);
  g_browser(url);
  return true;
}

// An empty function brings the desktop's browser back.
void SetBrowser(std::function<void(const std::string&)> open) {
  g_browser = std::move(open);
}

}  // namespace Http

void HttpReply::Cancel() {
  // A finished reply has no transfer any more, so cancelling it changes nothing.
  if (transfer) Http::Drop(*this);
}

bool HttpReply::Transfer::Receive(std::string_view bytes, std::string& body) {
  received += bytes.size();
  // Checked before anything is stored; a reply of exactly the largest size still passes.
  if (received > options.largest) return Refuse(fmt::format("larger than {} bytes", options.largest));
  // An error page goes to the body, even when a file was asked for, and leaves that file alone.
  if (options.file.empty() || Status() >= 400) {
    body += bytes;
    return true;
  }
  if (partFile.empty()) OpenFile();
  return file.write(bytes.data(), bytes.size()) || Refuse("cannot write " + options.file);
}

void HttpReply::Transfer::OpenFile() {
  static int count = 0;  // two transfers to the same file do not mix
  // In the target's own folder, so that the final rename stays on one disk. A failed open shows in
  // the stream's state, which later steps check.
  partFile = fmt::format("{}.part{}", options.file, ++count);
  file.open(partFile, std::ios::binary | std::ios::trunc);
}

void HttpReply::Transfer::CompleteFile() {
  if (options.file.empty()) return;
  if (partFile.empty()) OpenFile();  // of an empty reply
  // Closing writes out what is still buffered, so only afterwards does the stream's state tell
  // whether all of it arrived.
  file.close();
  std::error_code error;
  if (file) std::filesystem::rename(partFile, options.file, error);
  if (!file || error)
    Refuse("cannot write " + options.file);
  else
    partFile.clear();
}
