#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

// This folder has the requests to web servers, over HTTP.

namespace engine {

// What a server answered.
struct HttpReply {
  int status = 200;  // 0: none arrived
  std::string body;
  std::string error;       // not empty: the connection failed
  float delaySeconds = 0;  // for local replies, on the game's real clock
};

// One request on its way. It starts at once, fails when it trickles or goes beyond Http::Limits, and moves on between
// frames and when somebody asks whether it is done, as a routine does that awaits it: co_await *request. Destroying it
// ends it.
class HttpRequest : public Object {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;

  // Only http and https addresses are followed.
  static std::unique_ptr<HttpRequest> Get(std::string_view url);
  static std::unique_ptr<HttpRequest> Post(std::string_view url, const Form& form);

  bool IsDone();     // never in the frame in which it began
  float Progress();  // of the reply, 0..1
  // These are empty until it is done.
  const std::string& Error() const { return _reply.error; }  // stays empty for a status below 400
  int Status() const { return _reply.status; }
  const std::string& Body() const { return _reply.body; }
  // Ends it as an error; harmless when done.
  void Abort();

 protected:
  HttpRequest();
  // Moves the request on, without waiting, and calls End when the reply is there.
  virtual void Poll() = 0;
  virtual float PartArrived() const = 0;
  // Gives up what is still under way.
  virtual void Leave() {}
  void End(HttpReply reply);

 private:
  HttpReply _reply{.status = 0};
  bool _isDone = false;
  int _startFrame;
};

// Settings and the in-process side.
class Http {
 public:
  // Of one request as a whole.
  struct Limits {
    size_t bytes = 2 << 20;  // of the unpacked reply
    float seconds = 45;
  };
  static void SetLimits(Limits limits);

  // Answers requests in place of the network. It sees what a server would: the address and the form percent-encoded.
  using Handler = std::function<HttpReply(const std::string& method, const std::string& url, const std::string& body)>;
  static void SetLocalHandler(Handler handler);  // null: the network again

  // Lets the time pass, and requests move on meanwhile: one that goes back and forth does not take a frame each way.
  static void WorkUntil(std::chrono::steady_clock::time_point end);

  // Decides about a server's certificate (DER) in place of the usual validation; null: the usual one.
  using CertificateCheck = std::function<bool(std::span<const unsigned char> certificate)>;
  static void SetCertificateCheck(CertificateCheck check);
  // The public key of a certificate, for comparing, in upper-case hexadecimal digits; empty for a damaged one.
  static std::string PublicKeyOf(std::span<const unsigned char> certificate);

  // Percent-encoding of a value in an address or a form, and the form of a request's body.
  static std::string Encode(std::string_view text);
  static HttpRequest::Form ReadForm(std::string_view body);
};

}  // namespace engine
