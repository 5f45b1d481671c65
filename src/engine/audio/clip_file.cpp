#include "engine/audio/clip_file.h"

#include <sndfile.h>

namespace {

class SoundFile : public ClipFile {
 public:
  explicit SoundFile(const std::string& path) : file_(sf_open(path.c_str(), SFM_READ, &info_), sf_close) {
    if (file_) sf_command(file_.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
  }
  bool Usable() const { return file_ && info_.frames > 0 && info_.samplerate > 0 && info_.channels <= 2; }

  int Channels() const override { return info_.channels; }
  int Rate() const override { return info_.samplerate; }
  float Seconds() const override { return float(double(info_.frames) / info_.samplerate); }

  std::vector<int16_t> Read(float seconds, bool loop) override {
    size_t channels = size_t(info_.channels), wanted = size_t(seconds * float(info_.samplerate)) + 1, got = 0;
    std::vector<int16_t> samples(wanted * channels);
    bool rewound = false;
    while (got < wanted) {
      sf_count_t part = sf_readf_short(file_.get(), &samples[got * channels], sf_count_t(wanted - got));
      if (part > 0) {
        got += size_t(part);
        rewound = false;
      } else if (!loop || rewound || sf_seek(file_.get(), 0, SEEK_SET) < 0) {
        break;  // also when a rewind yielded no samples
      } else {
        rewound = true;
      }
    }
    samples.resize(got * channels);
    return samples;
  }

 private:
  SF_INFO info_{};
  std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file_;
};

}  // namespace

std::unique_ptr<ClipFile> ClipFile::Open(const std::string& path) {
  auto file = std::make_unique<SoundFile>(path);
  if (!file->Usable()) return nullptr;
  return file;
}
