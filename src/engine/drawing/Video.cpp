#include "engine/drawing/Video.h"

#include <webp/demux.h>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(VideoClip)
REGISTER_TYPE(VideoPlayer)

/// A clip's pictures, one after the other, on one texture.
class Film {
 public:
  explicit Film(std::shared_ptr<VideoClip> clip) : m_clip(std::move(clip)) {
    constexpr uint32_t LONGEST_SIDE = 4096;
    WebPAnimDecoderOptions options;
    WebPAnimDecoderOptionsInit(&options);
    options.color_mode = MODE_rgbA;  // premultiplied
    const WebPData data{reinterpret_cast<const uint8_t*>(m_clip->bytes.data()), m_clip->bytes.size()};

    WebPBitstreamFeatures head;  // a few bytes can ask the decoder for gigabytes
    if (WebPGetFeatures(data.bytes, data.size, &head) != VP8_STATUS_OK)
      throw std::runtime_error("no WebP file");
    if (uint32_t(std::max(head.width, head.height)) > LONGEST_SIDE)
      throw std::runtime_error("the film is too large");
    m_decoder.reset(WebPAnimDecoderNew(&data, &options));
    if (!m_decoder) throw std::runtime_error("the film is damaged");
    texture = std::make_shared<Texture>(head.width, head.height);
  }

  std::shared_ptr<Texture> texture;
  double shownUntil = 0;  ///< seconds

  void Rewind() {
    WebPAnimDecoderReset(m_decoder.get());
    shownUntil = 0;
  }

  /// False after the last one, and where the file is damaged.
  bool ShowNext() {
    uint8_t* pixels = nullptr;
    int milliseconds = 0;
    if (!WebPAnimDecoderHasMoreFrames(m_decoder.get()) ||
        !WebPAnimDecoderGetNext(m_decoder.get(), &pixels, &milliseconds))
      return false;
    Bitmap picture{texture->Width(), texture->Height(), {}};
    picture.pixels.resize(size_t(picture.width) * picture.height);
    std::memcpy(picture.pixels.data(), pixels, picture.pixels.size() * sizeof(uint32_t));
    texture->Withdraw(0, 0);
    texture->Write(0, 0, Texture::Reduce(std::move(picture)));
    shownUntil = milliseconds / 1000.0;
    return true;
  }

 private:
  std::shared_ptr<VideoClip> m_clip;  // which the decoder reads
  std::unique_ptr<WebPAnimDecoder, decltype(&WebPAnimDecoderDelete)> m_decoder{nullptr,
                                                                               WebPAnimDecoderDelete};
};

static std::shared_ptr<VideoClip> MakeAsset(const AssetFile& file) {
  const auto clip = std::make_shared<VideoClip>();
  clip->bytes = file.read();
  Film{clip};  // throws unless it can be played
  return clip;
}
static const Assets::Registration g_registration(".webp", MakeAsset);

void VideoPlayer::Play(std::shared_ptr<VideoClip> clip) {
  m_film = std::make_shared<Film>(std::move(clip));
  m_time = 0;
  MarkChanged();
}

/// No more than one picture a frame: a device that is too slow for the film leaves none out.
void VideoPlayer::OnFrame() {
  if (!m_film) return;
  m_time += Clock::UnscaledDelta();
  if (m_time < m_film->shownUntil) return;
  if (m_film->ShowNext()) {
    if (const auto prepared = std::exchange(onPrepared, nullptr)) prepared();
  } else if (loops) {
    m_film->Rewind();
    m_time = 0;
  } else {
    m_film = nullptr;
    MarkChanged();
    if (const auto ended = onEnd) ended();  // a copy: it may play the next clip, and set another one
  }
}

void VideoPlayer::BuildMesh(Mesh& mesh) const {
  const Rect screen = Place().GetRect();
  if (!m_film || screen.width <= 0 || screen.height <= 0) return;
  const Vector2 film{float(m_film->texture->Width()), float(m_film->texture->Height())};
  const float scale = std::max(screen.width / film.x, screen.height / film.y);
  const Vector2 shown{screen.width / scale / film.x, screen.height / scale / film.y};
  mesh.Begin(m_film->texture);
  mesh.AddQuad(screen, {(1 - shown.x) / 2, (1 - shown.y) / 2, shown.x, shown.y}, {});
}
