#include "platform/web_picture.h"

#include <curl/curl.h>

#include <optional>

#include "platform/pictures.h"

namespace {

constexpr size_t mostBytes = size_t{4} << 20;
constexpr long mostSeconds = 15;

size_t receive(const char* data, size_t, size_t size, void* to) {
  auto& file = *static_cast<std::string*>(to);
  if (file.size() + size > mostBytes) return 0;  // ends the transfer
  file.append(data, size);
  return size;
}

}  // namespace

struct WebPicture::Transfer {
  explicit Transfer(const std::string& address) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK || !one || !all) return;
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
    curl_easy_setopt(one, CURLOPT_WRITEDATA, &file);
    running = curl_multi_add_handle(all, one) == CURLM_OK;
  }
  ~Transfer() {
    if (running) curl_multi_remove_handle(all, one);
    curl_easy_cleanup(one);
    curl_multi_cleanup(all);
  }

  // Whether it arrived; nothing while it is on its way.
  std::optional<bool> advance() {
    if (!running) return false;
    int left = 0, messages = 0;
    if (curl_multi_perform(all, &left) != CURLM_OK) return false;
    if (left > 0) return std::nullopt;
    const CURLMsg* end = curl_multi_info_read(all, &messages);
    return end && end->data.result == CURLE_OK;
  }

  CURL* one = curl_easy_init();
  CURLM* all = curl_multi_init();
  bool running = false;
  std::string file;
};

WebPicture::WebPicture(const std::string& address) : transfer_(std::make_unique<Transfer>(address)) {}
WebPicture::~WebPicture() = default;

WebPicture::State WebPicture::advance() {
  if (state_ != State::coming) return state_;
  if (transfer_) {
    const std::optional<bool> arrived = transfer_->advance();
    if (!arrived) return state_;
    if (*arrived) {
      decoding_ = std::async(std::launch::async, [file = std::move(transfer_->file)] { return decodePicture(file); });
    }
    transfer_.reset();
    if (!*arrived) state_ = State::failed;
  } else if (decoding_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    picture = decoding_.get();
    state_ = picture.width() > 0 ? State::here : State::failed;
  }
  return state_;
}
