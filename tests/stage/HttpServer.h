#pragma once

#include <condition_variable>
#include <list>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

/// A small HTTP server on this machine, which also fails, stalls and hangs up.
///
///   HttpServer server;
///   server.Set("/levels", {.body = "…"});
///   server.Set("/slow", {.delay = 2});
///   Http::Get(server.Url("/levels"));
///   EXPECT_EQ(server.Requests()[0].path, "/levels");
class HttpServer {
 public:
  struct Reply {
    int status = 200;
    std::string body;
    std::vector<std::string> headers;  ///< like "Location: /there"
    double delay = 0;                  ///< seconds
    size_t sentBytes = SIZE_MAX;       ///< of the body, before the server hangs up
    bool stalls = false;               ///< keeps silent then instead
  };
  struct Request {
    std::string method, path, body;
    std::vector<std::string> headers;
  };

  HttpServer();
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;

  std::string Url(const std::string& path) const;
  void Set(const std::string& path, Reply reply);  ///< other paths answer 404
  std::vector<Request> Requests();                 ///< all so far

 private:
  void Accept();
  void Answer(int connection);
  bool Wait(double seconds);  ///< false when the server ends meanwhile

  int m_listener, m_port = 0;
  std::mutex m_mutex;
  std::condition_variable m_ending;
  bool m_ends = false;
  std::map<std::string, Reply> m_replies;
  std::vector<Request> m_requests;
  std::list<std::pair<int, std::thread>> m_connections;  // each socket with the thread that answers it
  std::thread m_thread;
};
