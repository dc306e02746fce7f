#include "platform/web/web_picture.h"

#include <thread>

#include "platform/pictures/picture_file.h"
#include "platform/web/web_request.h"

namespace {
constexpr unsigned mostPixels = 2048;  // across and down
}  // namespace

WebPicture::WebPicture(const std::string& address) : request_(std::make_unique<WebRequest>(address)) {}
WebPicture::~WebPicture() = default;

WebPicture::State WebPicture::advance() {
  if (state_ != State::coming) return state_;
  if (request_) {
    const std::optional<bool> arrived = request_->advance();
    if (!arrived) return state_;
    if (*arrived) {
      // On a thread that nobody waits for, as the end of a std::async would.
      std::packaged_task<Bitmap()> task([file = std::move(request_->body)] { return decodePicture(file, mostPixels); });
      decoding_ = task.get_future();
      std::thread(std::move(task)).detach();
    }
    request_.reset();
    if (!*arrived) state_ = State::failed;
  } else if (decoding_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
    picture = decoding_.get();
    state_ = picture.width() > 0 ? State::here : State::failed;
  }
  return state_;
}
