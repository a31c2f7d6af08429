#include "engine/web/Http.h"

#include <curl/curl.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>

#include <cmath>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/web/HeldReplies.h"

namespace engine {

namespace {

Http::Limits limits;
Http::Handler localHandler;
Http::CertificateCheck checkCertificate;

template <class IsPlain>
std::string PercentEncode(std::string_view text, IsPlain isPlain) {
  std::string encoded;
  for (const char c : text) {
    encoded += isPlain(c) ? std::string(1, c) : Format("%{0:X2}", static_cast<unsigned char>(c));
  }
  return encoded;
}

// Encodes characters that an address must not contain, such as letters of a player's name. Existing encoding is kept.
std::string EncodeUnsafe(std::string_view url) {
  return PercentEncode(url, [](char c) { return c > ' ' && c < 0x7f && !std::strchr("\"<>\\^`{|}", c); });
}

int heldDeliveries = 0;  // number of calls of DeliverHeldReplies

// A request that a handler in this process replies to, without the network.
class LocalRequest final : public HttpRequest {
 public:
  explicit LocalRequest(HttpReply reply) : _waiting(std::move(reply)), _start(Time::RealSinceStart()) {}

 private:
  void Poll() override {
    if (ReceivedShare() == 1) End(std::move(_waiting));
  }
  float ReceivedShare() const override {
    if (std::isinf(_waiting.delaySeconds)) return heldDeliveries == _heldDeliveries ? 0 : 1;
    const double passed = Time::RealSinceStart() - _start;
    return passed < _waiting.delaySeconds ? static_cast<float>(passed / _waiting.delaySeconds) : 1;
  }

  HttpReply _waiting;
  double _start;
  const int _heldDeliveries = heldDeliveries;  // the value of `heldDeliveries` when the request started
};

int CheckCertificate(X509_STORE_CTX* context, void*) {
  unsigned char* der = nullptr;
  const int size = i2d_X509(X509_STORE_CTX_get0_cert(context), &der);
  bool isAccepted = false;
  Log::Guard("Http", [&] { isAccepted = size > 0 && checkCertificate({der, static_cast<size_t>(size)}); });
  OPENSSL_free(der);
  X509_STORE_CTX_set_error(context, isAccepted ? X509_V_OK : X509_V_ERR_CERT_REJECTED);
  return isAccepted;
}

CURLcode PrepareTls(CURL*, void* context, void*) {
  SSL_CTX_set_cert_verify_callback(static_cast<SSL_CTX*>(context), &CheckCertificate, nullptr);
  return CURLE_OK;
}

// The object that transfers all network requests. It keeps connections open for later requests.
CURLM* Transfers() {
  static CURLM* const transfers = [] {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
  }();
  return transfers;
}
// The number of pending requests.
int pendingRequests = 0;
int UpdateTransfers() {
  curl_multi_perform(Transfers(), &pendingRequests);
  return pendingRequests;
}

class NetworkRequest final : public HttpRequest {
 public:
  NetworkRequest(const std::string& url, const std::string* form) : _transfer(curl_easy_init()) {
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(_transfer, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // Ignores the system's proxy. It cannot reach servers on this computer or in the player's own network, and the
    // realtime connections to the same servers do not use it either.
    set(CURLOPT_PROXY, "");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 32L);
    set(CURLOPT_ACCEPT_ENCODING, "");  // all encodings that the library supports
    set(CURLOPT_NOSIGNAL, 1L);
    // Slow replies are allowed, but less than 100 bytes a second for 15 seconds is a failure.
    set(CURLOPT_CONNECTTIMEOUT, 15L);
    set(CURLOPT_LOW_SPEED_LIMIT, 100L);
    set(CURLOPT_LOW_SPEED_TIME, 15L);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(limits.seconds * 1000));
    set(CURLOPT_ERRORBUFFER, _error);
    set(CURLOPT_WRITEDATA, &_body);
    set(
        CURLOPT_WRITEFUNCTION, +[](const char* data, size_t, size_t size, std::string* body) -> size_t {
          if (body->size() + size > limits.bytes) return 0;
          body->append(data, size);
          return size;
        });
    if (form) {
      set(CURLOPT_POSTFIELDSIZE, static_cast<long>(form->size()));
      set(CURLOPT_COPYPOSTFIELDS, form->c_str());
    }
    if (checkCertificate) {
      set(CURLOPT_SSL_CTX_FUNCTION, &PrepareTls);
      set(CURLOPT_SSL_VERIFYHOST, 0L);
      // Opens a new connection for each request, because reused connections and sessions would skip the certificate
      // check.
      set(CURLOPT_FRESH_CONNECT, 1L);
      set(CURLOPT_FORBID_REUSE, 1L);
      set(CURLOPT_SSL_SESSIONID_CACHE, 0L);
    }
    curl_multi_add_handle(Transfers(), _transfer);
    UpdateTransfers();
  }
  ~NetworkRequest() override { Leave(); }

 private:
  void Poll() override {
    UpdateTransfers();
    int left = 0;
    while (const CURLMsg* const message = curl_multi_info_read(Transfers(), &left)) {
      NetworkRequest* request = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
      request->Finish(message->data.result);
    }
  }
  void Finish(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(_transfer, CURLINFO_RESPONSE_CODE, &status);
    HttpReply reply{.status = static_cast<int>(status), .body = std::move(_body)};
    if (result != CURLE_OK) reply.error = _error[0] ? _error : curl_easy_strerror(result);
    if (result == CURLE_WRITE_ERROR) reply = {.status = reply.status, .error = "the reply is too large"};
    End(std::move(reply));
  }
  float ReceivedShare() const override {
    curl_off_t size = 0;
    curl_easy_getinfo(_transfer, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
    return size > 0 ? std::min(static_cast<float>(_body.size()) / static_cast<float>(size), 1.0f) : 0;
  }
  void Leave() override {
    if (!_transfer) return;
    curl_multi_remove_handle(Transfers(), _transfer);
    curl_easy_cleanup(std::exchange(_transfer, nullptr));
  }

  CURL* _transfer;
  std::string _body;
  char _error[CURL_ERROR_SIZE] = "";
};

std::unique_ptr<HttpRequest> Start(std::string_view address, const std::string* form) {
  const std::string url = EncodeUnsafe(address);
  if (!url.starts_with("https://") && !url.starts_with("http://")) {
    return std::make_unique<LocalRequest>(HttpReply{.status = 0, .error = "only http and https addresses are allowed"});
  }
  if (!localHandler) return std::make_unique<NetworkRequest>(url, form);
  return std::make_unique<LocalRequest>(localHandler(form ? "POST" : "GET", url, form ? *form : ""));
}

}  // namespace

std::unique_ptr<HttpRequest> HttpRequest::Get(std::string_view url) {
  return Start(url, nullptr);
}

std::unique_ptr<HttpRequest> HttpRequest::Post(std::string_view url, const Form& form) {
  std::string body;
  for (const auto& [name, value] : form) {
    body += (body.empty() ? "" : "&") + Http::Encode(name) + "=" + Http::Encode(value);
  }
  return Start(url, &body);
}

HttpRequest::HttpRequest() : _startFrame(Time::FrameCount()) {}

bool HttpRequest::IsDone() {
  if (!_isDone && Time::FrameCount() != _startFrame) Poll();
  return _isDone;
}

float HttpRequest::Progress() {
  return IsDone() ? 1 : ReceivedShare();
}

void HttpRequest::Abort() {
  End({.status = 0, .error = "aborted"});
}

void HttpRequest::End(HttpReply reply) {
  if (std::exchange(_isDone, true)) return;
  _reply = std::move(reply);
  if (_reply.error.empty() && _reply.status >= 400) _reply.error = Format("HTTP {0}", _reply.status);
  Leave();
}

void DeliverHeldReplies() {
  ++heldDeliveries;
}

void Http::SetLimits(Limits newLimits) {
  limits = newLimits;
}

void Http::SetLocalHandler(Handler handler) {
  localHandler = std::move(handler);
}

void Http::WorkUntil(std::chrono::steady_clock::time_point end) {
  using namespace std::chrono;
  while (pendingRequests > 0 && UpdateTransfers() > 0) {
    const auto left = duration_cast<milliseconds>(end - steady_clock::now()).count();
    if (left <= 0) break;
    curl_multi_poll(Transfers(), nullptr, 0, static_cast<int>(left), nullptr);
  }
  std::this_thread::sleep_until(end);
}

void Http::SetCertificateCheck(CertificateCheck check) {
  checkCertificate = std::move(check);
}

std::string Http::PublicKeyOf(std::span<const unsigned char> certificate) {
  const unsigned char* data = certificate.data();
  X509* const parsed = d2i_X509(nullptr, &data, static_cast<long>(certificate.size()));
  if (!parsed) return {};
  const ASN1_BIT_STRING* const key = X509_get0_pubkey_bitstr(parsed);
  std::string digits;
  for (int i = 0; i < key->length; ++i) digits += Format("{0:X2}", key->data[i]);
  X509_free(parsed);
  return digits;
}

std::string Http::Encode(std::string_view text) {
  return PercentEncode(text, [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c && std::strchr("-_.~", c));
  });
}

HttpRequest::Form Http::ReadForm(std::string_view body) {
  const auto decode = [](std::string text) {
    std::ranges::replace(text, '+', ' ');
    int size = 0;
    char* const decoded = curl_easy_unescape(nullptr, text.c_str(), static_cast<int>(text.size()), &size);
    text.assign(decoded, size);
    curl_free(decoded);
    return text;
  };
  HttpRequest::Form form;
  while (!body.empty()) {
    const std::string_view field = body.substr(0, body.find('&'));
    const size_t equals = std::min(field.find('='), field.size());
    form.emplace_back(decode(std::string(field.substr(0, equals))),
                      decode(std::string(field.substr(std::min(equals + 1, field.size())))));
    body.remove_prefix(std::min(field.size() + 1, body.size()));
  }
  return form;
}

}  // namespace engine
