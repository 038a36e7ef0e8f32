/*
 * Sends requests to a small server that each test fills with its own answers, and checks what
 * comes back as text or as a file, and how failures are described. Replies are completed while
 * World::Step runs, so a test has to let frames go by, mostly through Await, before it looks at
 * one. The cases cover time limits, redirects, cancelling and files that are still incomplete. The
 * last test decides which addresses may be handed to the browser.
 */
#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "stage/Expect.h"
#include "stage/HttpServer.h"
#include "stage/TempFolder.h"

namespace {

/// Frames go by until the reply is there, for a minute or more.
HttpReply& Await(HttpReply& reply) {
  // Each round sleeps for at least a millisecond, so 60000 of them last a minute or longer. A
  // reply that never comes fails the check below instead of hanging the test.
  for (int frame = 0; frame < 60000 && !reply.done; ++frame) {
    World::Step(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(reply.done);
  return reply;
}

size_t CountFiles(const std::string& folder) {
  // Counts whatever stands in the folder, whatever its name, so that a partly loaded file is
  // noticed too.
  return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
}

}  // namespace

TEST(Http, RepliesComeOnALaterFrame) {
  HttpServer server;
  server.Set("/words", {.body = "STONE"});
  const auto reply = Http::Get(server.Url("/words"), {.headers = {"X-Player: 7"}});
  // However fast the server is, nothing may be done before a frame has passed, so the caller can
  // still prepare for the reply.
  EXPECT_FALSE(reply->done);
  EXPECT_TRUE(Await(*reply).Succeeded());
  EXPECT_EQ(reply->status, 200);
  EXPECT_EQ(reply->body, "STONE");
  EXPECT_EQ(reply->progress, 1);
  EXPECT_THAT(server.Requests().at(0).headers, testing::Contains("X-Player: 7"));
}

TEST(Http, FormsKeepTheirOrderAndTheirCharacters) {
  HttpServer server;
  server.Set("/log", {});
  Await(*Http::Post(server.Url("/log"),
                    {{"Message", "a=b & c\n+100%"}, {"Type", "Error"}, {"Agent", ""}, {"Wörter", "ä"}}));
  const auto request = server.Requests().at(0);
  EXPECT_EQ(request.method, "POST");
  // A blank becomes %20 and a real plus sign %2B, so the two cannot be confused. Names are encoded
  // like values, by their UTF-8 bytes, and an empty value keeps its name.
  EXPECT_EQ(request.body, "Message=a%3Db%20%26%20c%0A%2B100%25&Type=Error&Agent=&W%C3%B6rter=%C3%A4");
  EXPECT_THAT(request.headers, testing::Contains("Content-Type: application/x-www-form-urlencoded"));
}

TEST(Http, FailuresSayWhy) {
  HttpServer server;
  server.Set("/broken", {.status = 500, .body = "sorry"});
  // The server promises 5000 bytes and sends 4000, so the status is 200 and the transfer fails all
  // the same.
  server.Set("/cut", {.body = std::string(5000, 'x'), .sentBytes = 4000});
  server.Set("/huge", {.body = std::string(200000, 'x')});
  // A redirect must not lead from the web to a file of this computer. The status stays that of the
  // redirect, as nothing came after it.
  server.Set("/away", {.status = 302, .headers = {"Location: file:///etc/passwd"}});
  server.Set("/round", {.status = 302, .headers = {"Location: /round"}});
  // A status of 0 means that no server answered.
  const struct {
    std::string url;
    int status;
    std::string error;
  } cases[] = {
      {server.Url("/broken"), 500, "the server answered 500"},
      {server.Url("/nowhere"), 404, "the server answered 404"},
      {server.Url("/cut"), 200, "partial file"},
      {server.Url("/huge"), 200, "larger than 100000 bytes"},
      {server.Url("/away"), 302, "Unsupported protocol"},
      {server.Url("/round"), 302, "redirects"},
      {"file:///etc/passwd", 0, "Unsupported protocol"},
      {"http://127.0.0.1:1/", 0, "connect"},
      {"no address", 0, "URL"},
      {"", 0, "URL"},
  };
  std::vector<std::shared_ptr<HttpReply>> replies;
  // All requests run side by side, and their timeout is far longer than Await waits, so none of
  // the errors can come from it.
  for (const auto& test : cases) replies.push_back(Http::Get(test.url, {.timeout = 3600, .largest = 100000}));
  for (size_t i = 0; i < replies.size(); ++i) {
    const HttpReply& reply = Await(*replies[i]);
    EXPECT_EQ(reply.status, cases[i].status) << cases[i].url;
    EXPECT_THAT(reply.error, testing::HasSubstr(cases[i].error)) << cases[i].url;
    EXPECT_FALSE(reply.Succeeded());
  }
  // The body of a failed request can still be read.
  EXPECT_EQ(replies[0]->body, "sorry");
}

TEST(Http, ARequestFailsWhenItsTimeIsUp) {
  HttpServer server;
  // This server answers and then sends nothing of the body, while "/late" holds back its whole
  // answer.
  server.Set("/silent", {.body = "x", .sentBytes = 0, .stalls = true});
  server.Set("/late", {.delay = 60});
  for (const char* path : {"/silent", "/late"}) {
    const auto reply = Http::Get(server.Url(path), {.timeout = 0.3});
    EXPECT_THAT(Await(*reply).error, testing::HasSubstr("Timeout")) << path;
  }
}

TEST(Http, ALongTransferFailsWhenTheServerFallsSilent) {
  HttpServer server;
  server.Set("/silent", {.body = "x", .sentBytes = 0, .stalls = true});
  // The timeout of 3600 cannot be reached while Await waits, so the error has to come from the
  // limit on silence.
  const auto reply = Http::Get(server.Url("/silent"), {.timeout = 3600, .longestSilence = 1});
  EXPECT_THAT(Await(*reply).error, testing::HasSubstr("Timeout"));
}

TEST(Http, FilesAppearWhenTheyAreComplete) {
  const TempFolder folder;
  HttpServer server;
  const std::string content(300000, 'x');
  server.Set("/pack", {.body = content});
  server.Set("/empty", {});
  server.Set("/cut", {.body = content, .sentBytes = 250000});
  server.Set("/stalled", {.body = content, .sentBytes = 150000, .stalls = true});

  const auto stalled = Http::Get(server.Url("/stalled"), {.file = folder.path + "/stalled"});
  while (stalled->progress == 0) World::Step(0.001);
  // 150000 of 300000 bytes were sent, so the progress can be no more than a half.
  EXPECT_LE(stalled->progress, 0.5f);
  EXPECT_EQ(CountFiles(folder.path), 1) << "the part that came";
  // The part has a name of its own until it is complete, so nobody can take it for the finished
  // file.
  EXPECT_FALSE(Files::Exists(folder.path + "/stalled"));
  stalled->Cancel();
  EXPECT_EQ(CountFiles(folder.path), 0);

  for (const std::string path : {"/cut", "/nowhere"})
    EXPECT_FALSE(Await(*Http::Get(server.Url(path), {.file = folder.path + path})).Succeeded());
  EXPECT_EQ(CountFiles(folder.path), 0);

  for (const std::string path : {"/pack", "/empty"})
    EXPECT_TRUE(Await(*Http::Get(server.Url(path), {.file = folder.path + path})).Succeeded());
  EXPECT_EQ(Files::Read(folder.path + "/pack"), content);
  EXPECT_EQ(Files::Read(folder.path + "/empty"), "");
  EXPECT_EQ(CountFiles(folder.path), 2);

  // The missing folder is not created for the file; the request fails.
  const std::string elsewhere = folder.path + "/missing/pack";
  EXPECT_EQ(Await(*Http::Get(server.Url("/pack"), {.file = elsewhere})).error, "cannot write " + elsewhere);
}

TEST(Http, WhatNobodyWaitsForIsSentAllTheSameAndACancelledReplyNeverComes) {
  HttpServer server;
  server.Set("/slow", {.body = "x", .delay = 0.1});
  const auto cancelled = Http::Get(server.Url("/slow"));
  Http::Post(server.Url("/log"), {{"Message", "lost"}});
  // Gives both requests the time to start, so that a transfer under way is cancelled.
  for (int frame = 0; frame < 10; ++frame) World::Step(0.001);
  cancelled->Cancel();
  cancelled->Cancel();
  // This request takes as long as the cancelled one and started later, so that one would have
  // arrived by now. The server has then seen three requests: two for "/slow" and the post, whose
  // reply was dropped at once.
  Await(*Http::Get(server.Url("/slow")));
  EXPECT_FALSE(cancelled->done);
  EXPECT_EQ(server.Requests().size(), 3);
}

TEST(Http, OnlyWebAddressesOpenInTheBrowser) {
  std::vector<std::string> opened;
  // Stands in for the real browser and notes the addresses instead of opening them.
  Http::SetBrowser([&](const std::string& url) { opened.push_back(url); });
  for (const std::string url : {"https://example.com/a?b=c&d=$(e)", "HTTP://example.com"})
    EXPECT_TRUE(Http::OpenInBrowser(url));
  // The scheme has to stand at the very beginning, whatever its case. "-help" could be read as an
  // option by a browser's command line, and a blank could split the address in two.
  for (const std::string url :
       {"file:///etc/passwd", "javascript:alert(1)", "https", "", "-help", "https://a.com b", "xhttp://a"})
    EXPECT_FALSE(Http::OpenInBrowser(url)) << url;
  EXPECT_EQ(opened.size(), 2);
  // The function refers to `opened`, which ends with this test.
  Http::SetBrowser(nullptr);
}
