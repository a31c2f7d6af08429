/*
 * Runs HTTP requests against a real server on this machine, over plain and encrypted connections,
 * and against a handler in the same process. A request makes progress while the frame loop is
 * stepped, so tests start it, step until it is done and then read its error, status and body. The
 * certificate check, the local handler and the limits are set through static calls and outlive a
 * single request, so a test that sets one affects the requests after it.
 */
#include "engine/web/Http.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include <thread>

#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

// Gives up after 10,000 rounds of at least 1 ms each, so a stuck request cannot hang the tests. It
// reports nothing itself: the caller's checks on the request reveal that it has not finished.
void WaitFor(HttpRequest& request) {
  for (int i = 0; i < 10'000 && !request.IsDone(); ++i) {
    FrameLoop::Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

// A server that runs on a free port while this object exists.
template <class Server>
struct Running {
  template <class... Args>
  explicit Running(Args... args) : server(args...) {
    // The 200,000 dots make the body large enough for the size limit, and so regular that it
    // compresses very well.
    server.Get("/name/(.*)", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.matches[1].str() + std::string(200'000, '.'), "text/plain");
    });
    server.Get("/away", [](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("file:///etc/hostname");
    });
    server.Post("/form", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.get_param_value("data[name]"), "text/plain");
    });
    server.Get("/endless/(.*)", [](const httplib::Request& request, httplib::Response& response) {
      // The number in the path is the size of one chunk. For "/endless/2" a chunk has 2 bytes and
      // the reply ends after 4000. That takes 2000 pauses of 5 ms, so at least 10 seconds.
      const std::string part(std::stoi(request.matches[1]), 'x');
      response.set_chunked_content_provider("text/plain", [part](size_t sent, httplib::DataSink& sink) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return sent < 2000 * part.size() && sink.write(part.data(), part.size());
      });
    });
    server.set_keep_alive_max_count(1);  // otherwise the server would wait for more requests before it stops
    // Binding happens before the thread starts, so the port is known as soon as the constructor
    // returns.
    port = server.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { server.listen_after_bind(); });
  }
  ~Running() {
    // The thread sits in the listening call until the server stops, so joining it first would wait
    // forever.
    server.stop();
    thread.join();
  }
  // Starts with "://" so that the caller chooses between "http" and "https".
  std::string At(const std::string& path) const { return "://127.0.0.1:" + std::to_string(port) + path; }
  Server server;
  int port = 0;
  std::thread thread;
};

}  // namespace

TEST(Http, TalksToAServer) {
  setenv("http_proxy", "http://127.0.0.1:1/", 1);  // must not be used
  const Running<httplib::Server> running;
  // The path holds Cyrillic letters and a space, which have to be escaped on the way out and
  // arrive unchanged.
  const auto get = HttpRequest::Get("http" + running.At("/name/Ёж 1"));
  const auto post = HttpRequest::Post("http" + running.At("/form"), {{"data[name]", "a&b=я + 1%"}});
  EXPECT_FALSE(get->IsDone());
  WaitFor(*get);
  EXPECT_EQ(get->Error(), "");
  EXPECT_EQ(get->Status(), 200);
  EXPECT_EQ(get->Body().substr(0, 6), "Ёж 1");
  // "Ёж 1" takes 6 bytes in UTF-8, two for each Cyrillic letter, and the 200,000 dots follow.
  EXPECT_EQ(get->Body().size(), 200'006u);
  EXPECT_EQ(get->Progress(), 1);
  WaitFor(*post);
  EXPECT_EQ(post->Body(), "a&b=я + 1%");

  const auto missing = HttpRequest::Get("http" + running.At("/none"));
  WaitFor(*missing);
  EXPECT_EQ(missing->Error(), "HTTP 404");
  // A redirect to a local file, a port that refuses and a direct file address must each end in an
  // error with an empty body.
  const std::string refusedUrls[] = {"http" + running.At("/away"), "http://127.0.0.1:1/", "file:///etc/hostname"};
  for (const std::string& url : refusedUrls) {
    const auto refused = HttpRequest::Get(url);
    WaitFor(*refused);
    EXPECT_NE(refused->Error(), "") << url;
    EXPECT_EQ(refused->Body(), "") << url;
  }
}

TEST(Http, LeavesTheCertificateToTheCheck) {
  EVP_PKEY* const key = EVP_RSA_gen(2048);
  X509* const certificate = X509_new();
  X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 60);
  X509_NAME* const name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("game"), -1, -1, 0);
  // The issuer is the subject itself, so the certificate is self-signed and no known authority
  // vouches for it.
  X509_set_issuer_name(certificate, name);
  X509_set_pubkey(certificate, key);
  X509_sign(certificate, key, EVP_sha256());
  {
    // The inner block stops the server before the certificate and the key are freed below.
    const Running<httplib::SSLServer> running(certificate, key);
    const std::string url = "https" + running.At("/name/x");
    const auto errorOf = [&] {
      const auto request = HttpRequest::Get(url);
      WaitFor(*request);
      return request->Error();
    };
    EXPECT_NE(errorOf(), "");
    std::string seen;
    // From here on the check decides: true accepts the same certificate that was refused before.
    Http::SetCertificateCheck([&](auto der) {
      seen = Http::PublicKeyOf(der);
      return true;
    });
    EXPECT_EQ(errorOf(), "");
    // The key is written as hexadecimal text, two digits a byte. The header 30 82 01 0A announces
    // 0x010A = 266 bytes after its own 4, which gives 270 bytes or 540 digits.
    EXPECT_EQ(seen.size(), 540u);
    EXPECT_EQ(seen.substr(0, 8), "3082010A");
    Http::SetCertificateCheck([](auto) { return false; });
    EXPECT_NE(errorOf(), "");
    // Without a check the default verification applies again and refuses the self-signed
    // certificate.
    Http::SetCertificateCheck(nullptr);
    EXPECT_NE(errorOf(), "");
  }
  X509_free(certificate);
  EVP_PKEY_free(key);
}

TEST(Http, AnswersInTheSameProcess) {
  // With the manual clock, time moves by the amounts passed to Step, so the delay of 0.5 seconds
  // can be tested exactly.
  Time::UseManualClock();
  Http::SetLocalHandler([](const std::string& method, const std::string& url, const std::string& body) {
    // A GET request has no form, so the first pair is read only if there is one.
    const auto form = Http::ReadForm(body);
    return HttpReply{.body = method + " " + url + " " + (form.empty() ? "" : form[0].second), .delaySeconds = 0.5f};
  });
  const auto post = HttpRequest::Post("https://game/d/&name=Ёж", {{"name", "a b&c"}});
  const auto aborted = HttpRequest::Get("https://game/");
  // Aborting completes the request at once, with no frame in between.
  aborted->Abort();
  EXPECT_TRUE(aborted->IsDone());
  EXPECT_EQ(aborted->Error(), "aborted");
  FrameLoop::Step(0.25f);
  EXPECT_FALSE(post->IsDone());
  // A quarter of a second out of the half second of delay makes a progress of 0.5.
  EXPECT_EQ(post->Progress(), 0.5f);
  FrameLoop::Step(0.25f);
  EXPECT_TRUE(post->IsDone());
  EXPECT_EQ(post->Body(), "POST https://game/d/&name=%D0%81%D0%B6 a b&c");

  const auto awaited = HttpRequest::Get("https://game/");
  const RoutineHandle routine =
      SceneObject::Create("Loader").AddComponent<Component>().StartRoutine([&]() -> Routine { co_await *awaited; });
  // The routine is still waiting at 0.4 seconds and goes on once 0.6 seconds have passed the delay
  // of 0.5.
  FrameLoop::Step(0.4f);
  EXPECT_TRUE(routine.IsRunning());
  FrameLoop::Step(0.2f);
  EXPECT_FALSE(routine.IsRunning());
  // Removes the handler, so that requests in later tests go to a real server again.
  Http::SetLocalHandler(nullptr);
}

TEST(Http, GivesUpOnRepliesWithoutEnd) {
  const Running<httplib::Server> running;
  // The limit applies to the unpacked size: 200,006 bytes would exceed it although far fewer
  // arrive.
  Http::SetLimits({.bytes = 100'000});
  // A large reply that is only a few hundred bytes when compressed.
  const auto large = HttpRequest::Get("http" + running.At("/name/packed"));
  WaitFor(*large);
  EXPECT_EQ(large->Error(), "the reply is too large");
  EXPECT_EQ(large->Body(), "");

  // The endless reply would take at least 10 seconds, so the limit of 0.3 is reached long before
  // WaitFor gives up.
  Http::SetLimits({.seconds = 0.3f});
  const auto slow = HttpRequest::Get("http" + running.At("/endless/2"));
  WaitFor(*slow);
  EXPECT_NE(slow->Error().find("timed out"), std::string::npos) << slow->Error();
}
