#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

// One request on its way. Polled, or awaited by a routine with WaitUntil; it moves only on the main thread.
class HttpRequest : public Object {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;

  // A GET, or a form POST when there is a form. It starts at once and has no time limit of its own.
  static std::unique_ptr<HttpRequest> Get(const std::string& url);
  static std::unique_ptr<HttpRequest> Post(const std::string& url, const Form& form);

  virtual bool IsDone() const = 0;
  virtual float Progress() const = 0;            // 0..1
  virtual const std::string& Error() const = 0;  // empty when the reply arrived with a status below 400
  virtual int Status() const = 0;                // HTTP status; 0 before a reply
  virtual const std::string& Body() const = 0;
  // Ends it as an error; harmless when done.
  virtual void Abort() = 0;
};

// Settings and the in-process side.
class Http {
 public:
  struct Reply {
    int status = 200;
    std::string body;
    std::string error;       // not empty: the connection failed
    float delaySeconds = 0;  // on the game's real clock
  };
  // Answers requests in place of the network, with the url and the form as a server would see them (percent-encoded
  // body).
  using Handler = std::function<Reply(const std::string& method, const std::string& url, const std::string& body)>;
  static void SetLocalHandler(Handler handler);  // null: the network again

  // Given the server's certificate (DER); false refuses the connection.
  static void SetCertificateCheck(std::function<bool(std::span<const unsigned char> der)> check);
  static std::string Encode(std::string_view text);  // percent-encoding of a form value
};

}  // namespace engine
