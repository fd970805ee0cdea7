#include <gtest/gtest.h>

#include "engine/net/WebRequest.h"
#include "tests/HttpServer.h"

namespace Kas {

static void Finish(WebRequest& request) {
  while (!request.IsDone()) {
    WebRequest::Deliver();
    std::this_thread::yield();
  }
}

TEST(WebRequestTest, DistinguishesResponsesFromFailures) {
  HttpServer server;
  server.Serve("good", {.Body = "some text", .Header = "X-Kind: plain\r\n"});
  server.Serve("moved", {.Status = 302, .Header = "Location: /good\r\n"});
  struct Case {
    std::string Url;
    int Status;
    std::string Data;
    bool IsNetworkError, IsHttpError;
  };
  const Case cases[] = {
      {server.GetUrl("good"), 200, "some text", false, false},
      {server.GetUrl("moved"), 200, "some text", false, false},
      {server.GetUrl("none"), 404, "nothing here", false, true},
      {server.GetUrl("broken"), 200, "some", true, false},
      {server.GetUrl("silent"), 200, "some", true, false},
      {"http://127.0.0.1:1/", 0, "", true, false},
      {"file:///etc/hostname", 0, "", true, false},
  };
  for (bool isBlocking : {false, true}) {
    server.Serve("broken", {.Body = "some text", .Fault = HttpServer::Fault::BreakOff});
    server.Serve("silent", {.Body = "some text", .Fault = HttpServer::Fault::Stall});
    for (auto& [url, status, data, isNetworkError, isHttpError] : cases) {
      WebRequest request(url);
      request.StallSeconds = 0.1;
      if (isBlocking) {
        request.SendAndWait();
      } else {
        request.Send();
        Finish(request);
      }
      EXPECT_EQ(request.GetStatus(), status) << url;
      EXPECT_EQ(request.GetData(), data) << url;
      EXPECT_EQ(request.IsNetworkError(), isNetworkError) << url << request.GetError().value_or("");
      EXPECT_EQ(request.IsHttpError(), isHttpError) << url;
      EXPECT_EQ(request.GetHeader("content-length").empty(), status == 0) << url;
    }
  }
}

TEST(WebRequestTest, ATooSlowServerIsGivenUp) {
  HttpServer server;
  server.Serve("slow", {.Body = std::string(400, 'x'), .Fault = HttpServer::Fault::Trickle});
  WebRequest request(server.GetUrl("slow"));
  request.SlowSeconds = 0.5;
  request.SendAndWait();
  EXPECT_EQ(request.GetError(), "the server is too slow");
}

TEST(WebRequestTest, PostsOnlyToTheNamedServer) {
  HttpServer server;
  server.Serve("commit", {.Body = "taken"});
  server.Serve("elsewhere", {.Status = 307, .Header = "Location: /commit\r\n"});
  std::string body(3 << 20, 'x');
  for (auto path : {"commit", "elsewhere"}) {
    WebRequest request(server.GetUrl(path));
    request.Method = "POST";
    request.Headers = {{"X-Key", "8097"}};
    request.Body = body;
    request.SendAndWait();
    EXPECT_EQ(request.IsHttpError(), path == std::string("elsewhere"));
    auto requests = server.TakeRequests();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].Method, "POST");
    EXPECT_TRUE(requests[0].Body == body);
    EXPECT_NE(requests[0].Head.find("X-Key: 8097\r\n"), std::string::npos);
  }
}

/// The response is larger than the buffer for a slow receiver, so that the transfer has to pause and continue.
TEST(WebRequestTest, HandsOverALargeAnswerInPieces) {
  HttpServer server;
  std::string body;
  for (int i = 0; body.size() < 20 << 20; ++i) body += std::to_string(i);
  server.Serve("large", {.Body = body});
  std::string received;
  int pieces = 0;
  {
    WebRequest refused(server.GetUrl("large"));
    refused.OnData = [&](std::string_view chunk) { return received += chunk, false; };
    refused.SendAndWait();
    EXPECT_TRUE(refused.GetError());
    EXPECT_LT(received.size(), body.size() / 2);  // a response without end can't fill the memory
    received.clear();
  }
  WebRequest request(server.GetUrl("large"));
  request.OnData = [&](std::string_view chunk) {
    received += chunk;
    return ++pieces > 0;
  };
  request.Send();
  Finish(request);
  EXPECT_FALSE(request.GetError());
  EXPECT_TRUE(received == body);
  EXPECT_GT(pieces, 3);
  EXPECT_TRUE(request.GetData().empty());
}

/// Under the thread sanitizer, this finds data that both threads use without a lock.
TEST(WebRequestTest, ThreadsCanBlockForAnswersOfTheirOwn) {
  HttpServer server;
  server.Serve("good", {.Body = "some text"});
  auto sendRequests = [&](auto finish) {
    for (int i = 0; i < 20; ++i) {
      WebRequest request(server.GetUrl("good"));
      finish(request);
      EXPECT_EQ(request.GetData(), "some text");
    }
  };
  std::thread other([&] { sendRequests([](WebRequest& request) { request.SendAndWait(); }); });
  sendRequests([](WebRequest& request) {
    request.Send();
    Finish(request);
  });
  other.join();
}

TEST(WebRequestTest, CanBeAborted) {
  HttpServer server;
  server.Serve("silent", {.Body = "some text", .Fault = HttpServer::Fault::Stall});
  {
    WebRequest dropped(server.GetUrl("silent"));
    dropped.Send();
  }
  server.Serve("silent", {.Body = "some text", .Fault = HttpServer::Fault::Stall});
  WebRequest request(server.GetUrl("silent"));
  request.OnData = [&](std::string_view) {
    request.Abort();
    return true;
  };
  request.Send();
  Finish(request);
  EXPECT_TRUE(request.IsNetworkError());

  WebRequest refusing(server.GetUrl("silent"));
  refusing.OnData = [](std::string_view) -> bool { throw std::runtime_error("the disk is full"); };
  refusing.Send();
  Finish(refusing);
  EXPECT_EQ(refusing.GetError(), "the disk is full");
}

TEST(WebAddressTest, IsSafeWhenEncryptedOrOnThisMachine) {
  struct {
    const char* url;
    bool isSafe;
  } rows[] = {{"https://saves.example", true},
              {"http://saves.example", false},
              {"http://127.0.0.1:10000", true},
              {"http://localhost", true},
              {"http://localhost.example", false},
              {"http://localhost2", false},
              {"http://127.0.0.1@saves.example", false},
              {"http://[::1]:80/saves", true},
              {"ftp://127.0.0.1", false},
              {"http://127.0.0.1:80@x.example", false}};
  for (auto& [url, isSafe] : rows) EXPECT_EQ(WebRequest::IsSafe(url), isSafe) << url;
}

TEST(WebAddressTest, GetHostFindsTheRealServer) {
  const std::pair<const char*, const char*> rows[] = {{"https://saves.example/a?b", "saves.example"},
                                                      {"https:///saves.example/a", "saves.example"},
                                                      {"https://good.example:1@saves.example:80/@x", "saves.example"},
                                                      {"https://saves.example#@good.example", "saves.example"},
                                                      {"https://", ""},
                                                      {"saves", ""},
                                                      {"", ""}};
  for (auto& [url, host] : rows) EXPECT_EQ(WebRequest::GetHost(url), host) << url;
}

}  // namespace Kas
