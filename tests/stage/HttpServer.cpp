/*
 * Answers HTTP requests on the loopback address with the replies that a test has set for their
 * paths. One thread accepts, and each connection gets a thread of its own that reads one request,
 * records it and replies. Replies, requests and the end flag are shared under m_mutex, while
 * m_ending wakes the threads that sit out a delay or a stall. The destructor joins the accepting
 * thread before it walks through m_connections, because that thread fills the list.
 */
#include "stage/HttpServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <sstream>
#include <stdexcept>

namespace {

HttpServer::Request ReadRequest(int connection) {
  std::string text;
  // Returns as well when the client hangs up or recv fails, so the text may be incomplete
  // afterwards.
  const auto readUntil = [&](auto isComplete) {
    char bytes[4096];
    while (!isComplete()) {
      const ssize_t count = recv(connection, bytes, sizeof bytes, 0);
      if (count <= 0) return;
      text.append(bytes, count);
    }
  };
  readUntil([&] { return text.find("\r\n\r\n") != text.npos; });

  HttpServer::Request request;
  std::istringstream head(text.substr(0, text.find("\r\n\r\n")));
  // What is left of this first line, like " HTTP/1.1", has no colon and so is not taken for a
  // header below.
  head >> request.method >> request.path;
  size_t bodySize = 0;
  for (std::string line; std::getline(head, line);) {
    if (line.ends_with('\r')) line.pop_back();
    if (line.starts_with("Content-Length: ")) bodySize = std::stoul(line.substr(16));
    if (line.find(':') != line.npos) request.headers.push_back(line);
  }
  const size_t bodyStart = text.find("\r\n\r\n") + 4;
  readUntil([&] { return text.size() >= bodyStart + bodySize; });
  // If nothing was received, npos + 4 has wrapped to 3, which lies behind the end of the text;
  // without the min, substr would throw.
  request.body = text.substr(std::min(bodyStart, text.size()));
  return request;
}

// One send may take only a part of the bytes. MSG_NOSIGNAL keeps a client that hung up from ending
// the process with SIGPIPE.
void Send(int connection, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t count = send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count <= 0) return;
    bytes.remove_prefix(count);
  }
}

}  // namespace

HttpServer::HttpServer() : m_listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  // The port stays 0, so the system picks a free one, and getsockname tells which.
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* plain = reinterpret_cast<sockaddr*>(&address);
  if (bind(m_listener, plain, size) != 0 || listen(m_listener, 50) != 0 ||
      getsockname(m_listener, plain, &size) != 0)
    throw std::runtime_error("cannot open a port on this machine");
  m_port = ntohs(address.sin_port);
  m_thread = std::thread([this] { Accept(); });
}

HttpServer::~HttpServer() {
  {
    const std::lock_guard lock(m_mutex);
    m_ends = true;
  }
  m_ending.notify_all();
  // Makes the blocked accept4 fail, which ends the loop in Accept; without it the join would wait
  // for good.
  shutdown(m_listener, SHUT_RDWR);
  m_thread.join();
  for (auto& [socket, thread] : m_connections) {
    shutdown(socket, SHUT_RDWR);  // its client may never finish the request
    thread.join();
    close(socket);
  }
  close(m_listener);
}

std::string HttpServer::Url(const std::string& path) const {
  return "http://127.0.0.1:" + std::to_string(m_port) + path;
}

void HttpServer::Set(const std::string& path, Reply reply) {
  const std::lock_guard lock(m_mutex);
  m_replies[path] = std::move(reply);
}

std::vector<HttpServer::Request> HttpServer::Requests() {
  const std::lock_guard lock(m_mutex);
  return m_requests;
}

void HttpServer::Accept() {
  for (int connection; (connection = accept4(m_listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;)
    m_connections.emplace_back(connection, [this, connection] {
      // The socket is shut down here but closed only in the destructor: a closed number could be
      // given to a new connection while it is still in the list.
      Answer(connection);
      shutdown(connection, SHUT_RDWR);
    });
}

bool HttpServer::Wait(double seconds) {
  std::unique_lock lock(m_mutex);
  // The lock is released during the wait, so other connections go on. The predicate is true when
  // the server ends, hence the negation.
  return !m_ending.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return m_ends; });
}

void HttpServer::Answer(int connection) {
  const Request request = ReadRequest(connection);
  Reply reply{.status = 404, .body = "not here"};
  {
    const std::lock_guard lock(m_mutex);
    // Recorded before the delay, so a test can see the request while its reply is held back.
    m_requests.push_back(request);
    if (const auto it = m_replies.find(request.path); it != m_replies.end()) reply = it->second;
  }
  if (reply.delay > 0 && !Wait(reply.delay)) return;

  std::string head = "HTTP/1.1 " + std::to_string(reply.status) + " Whatever\r\nConnection: close\r\n";
  // Announces the full size even if sentBytes cuts the body: of 10 bytes with sentBytes at 4, the
  // client expects 10 and gets 4.
  head += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
  for (const std::string& header : reply.headers) head += header + "\r\n";
  Send(connection, head + "\r\n" + reply.body.substr(0, reply.sentBytes));
  if (reply.stalls) Wait(3600);
}
