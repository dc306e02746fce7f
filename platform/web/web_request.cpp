#include "platform/web/web_request.h"

#include <curl/curl.h>

namespace {

constexpr size_t mostBytes = size_t{4} << 20;
constexpr long mostSeconds = 15;

size_t receive(const char* data, size_t, size_t size, void* to) {
  auto& body = *static_cast<std::string*>(to);
  if (body.size() + size > mostBytes) return 0;  // ends the transfer
  body.append(data, size);
  return size;
}

}  // namespace

struct WebRequest::Transfer {
  ~Transfer() {
    if (running) curl_multi_remove_handle(all, one);
    curl_easy_cleanup(one);
    curl_multi_cleanup(all);
  }
  CURL* one = curl_easy_init();
  CURLM* all = curl_multi_init();
  bool running = false;
};

WebRequest::WebRequest(const std::string& address) {
  static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (ready != CURLE_OK) return;
  transfer_ = std::make_unique<Transfer>();
  CURL* one = transfer_->one;
  if (!one || !transfer_->all) return;
  curl_easy_setopt(one, CURLOPT_URL, address.c_str());
  curl_easy_setopt(one, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(one, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(one, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(one, CURLOPT_MAXREDIRS, 3L);
  curl_easy_setopt(one, CURLOPT_FAILONERROR, 1L);
  curl_easy_setopt(one, CURLOPT_TIMEOUT, mostSeconds);
  curl_easy_setopt(one, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(one, CURLOPT_QUICK_EXIT, 1L);
  curl_easy_setopt(one, CURLOPT_WRITEFUNCTION, receive);
  curl_easy_setopt(one, CURLOPT_WRITEDATA, &body);
  transfer_->running = curl_multi_add_handle(transfer_->all, one) == CURLM_OK;
}

WebRequest::~WebRequest() = default;

std::optional<bool> WebRequest::advance() {
  if (!transfer_ || !transfer_->running) return false;
  int left = 0, messages = 0;
  if (curl_multi_perform(transfer_->all, &left) != CURLM_OK) return false;
  if (left > 0) return std::nullopt;
  const CURLMsg* end = curl_multi_info_read(transfer_->all, &messages);
  return end && end->data.result == CURLE_OK;
}

std::string WebRequest::header(const std::string& name) const {
  curl_header* found = nullptr;
  if (transfer_) curl_easy_header(transfer_->one, name.c_str(), 0, CURLH_HEADER, -1, &found);
  return found ? found->value : "";
}
