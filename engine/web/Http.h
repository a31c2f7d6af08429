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

// This folder has HTTP requests to web servers.

namespace engine {

// The reply of a server.
struct HttpReply {
  int status = 200;  // 0: there was no reply
  std::string body;
  std::string error;       // if not empty, the connection failed
  float delaySeconds = 0;  // for simulated replies, in real time
};

// A pending request. It starts at once, and fails if it is too slow or exceeds Http::Limits. It progresses between
// frames and when IsDone is called, for example by a coroutine that awaits it: co_await *request. Destroying it cancels
// it.
class HttpRequest : public Object {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;

  // Only http and https addresses are allowed.
  static std::unique_ptr<HttpRequest> Get(std::string_view url);
  static std::unique_ptr<HttpRequest> Post(std::string_view url, const Form& form);

  bool IsDone();     // never true in the frame in which it started
  float Progress();  // 0..1, of the reply
  // The parts of the reply. Until the request is done, the status is 0 and the others are empty.
  const std::string& Error() const { return _reply.error; }  // empty if the status is below 400
  int Status() const { return _reply.status; }
  const std::string& Body() const { return _reply.body; }
  // Ends the request with an error. Does nothing if it is already done.
  void Abort();

 protected:
  HttpRequest();
  // Continues the request without waiting. Calls End when the reply has arrived.
  virtual void Poll() = 0;
  virtual float ReceivedShare() const = 0;
  // Cancels the transfer if it is still pending.
  virtual void Leave() {}
  void End(HttpReply reply);

 private:
  HttpReply _reply{.status = 0};
  bool _isDone = false;
  int _startFrame;
};

// Settings, and a handler that can replace the network.
class Http {
 public:
  // The limits of each request.
  struct Limits {
    size_t bytes = 2 << 20;  // maximum size of the uncompressed reply
    float seconds = 45;
  };
  static void SetLimits(Limits limits);

  // Replies to requests instead of the network. It receives the same data as a server: the address and the form,
  // percent-encoded.
  using Handler = std::function<HttpReply(const std::string& method, const std::string& url, const std::string& body)>;
  static void SetLocalHandler(Handler handler);  // null: use the network

  // Waits until `end`, while requests continue. So a request with several round trips does not need a frame for each.
  static void WorkUntil(std::chrono::steady_clock::time_point end);

  // Checks a server's certificate (DER) instead of the default validation. Null: the default.
  using CertificateCheck = std::function<bool(std::span<const unsigned char> certificate)>;
  static void SetCertificateCheck(CertificateCheck check);
  // The public key of a certificate in upper-case hexadecimal digits, for comparisons. Empty if the certificate is
  // invalid.
  static std::string PublicKeyOf(std::span<const unsigned char> certificate);

  // Percent-encodes a value for an address or form. ReadForm decodes the body of a request.
  static std::string Encode(std::string_view text);
  static HttpRequest::Form ReadForm(std::string_view body);
};

}  // namespace engine
