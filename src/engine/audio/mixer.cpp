/*
 * Plays sounds through OpenAL on a background thread. The public functions wrap requests in orders
 * and post them to a worker, which runs them in sequence on a device that it alone owns, so the
 * caller of Play doesn't decode anything itself. Short clips are decoded whole into buffers that
 * voices share, while a stream is read piece by piece into four buffers of its own voice. Before
 * Open, after Close and without a sound device, orders are dropped.
 */
#include "engine/audio/mixer.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <array>
#include <chrono>
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "engine/audio/clip_file.h"
#include "engine/core/guarded.h"
#include "engine/core/log.h"

namespace {

using Time = std::chrono::steady_clock;

constexpr float MasterGain = 1.41f;   // +3 dB: as loud as other phone games; the peaks still don't clip
constexpr ALCint OutputRate = 44100;  // the sound files' own rate, so that music isn't resampled
constexpr auto StreamTick = std::chrono::milliseconds(200);
constexpr float StreamPart = 0.25f;  // seconds per buffer; four of them cover a stall of 0.8 s
// A sound effect delayed longer than this is dropped.
constexpr auto StaleAfter = std::chrono::milliseconds(250);

// Used on the mixer thread only.
class Device {
 public:
  bool Open() {
    device_ = alcOpenDevice(nullptr);
    // Without HRTF: OpenAL would otherwise simulate a room's loudspeakers once it detects headphones.
    const ALCint settings[] = {ALC_FREQUENCY, OutputRate, ALC_HRTF_SOFT, ALC_FALSE, 0};
    context_ = device_ ? alcCreateContext(device_, settings) : nullptr;
    if (!context_ || !alcMakeContextCurrent(context_)) return false;
    alListenerf(AL_GAIN, MasterGain);
    return true;
  }
  // Voices go first, because OpenAL doesn't delete a buffer that a source still uses. The context
  // must stay current until both are gone.
  ~Device() {
    for (auto& [id, voice] : voices_) Drop(voice);
    for (auto& [file, buffer] : clips_) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    if (context_) alcDestroyContext(context_);
    if (device_) alcCloseDevice(device_);
  }

  void Play(int id, const Mixer::Clip& clip) {
    Voice& voice = voices_[id];
    if (!voice.source) alGenSources(1, &voice.source);
    if (!voice.source) return;
    // The voice may still play an earlier clip; its buffers must be detached before the source
    // gets new ones.
    Halt(voice);
    alSourcef(voice.source, AL_GAIN, clip.volume);
    alSourcef(voice.source, AL_PITCH, clip.pitch);
    if (clip.stream) {
      voice.stream = ClipFile::Open(clip.file);
      if (!voice.stream) return;
      voice.loop = clip.loop;
      // A looping source would repeat the queued buffers and not report them as processed, so Read
      // wraps around in the file instead.
      alSourcei(voice.source, AL_LOOPING, AL_FALSE);
      alGenBuffers(ALsizei(voice.parts.size()), voice.parts.data());
      // A clip that doesn't loop and is shorter than a second may not fill all four buffers; the
      // unfilled ones stay out of the queue.
      for (ALuint part : voice.parts)
        if (Fill(voice, part)) alSourceQueueBuffers(voice.source, 1, &part);
    } else {
      alSourcei(voice.source, AL_LOOPING, clip.loop ? AL_TRUE : AL_FALSE);
      alSourcei(voice.source, AL_BUFFER, ALint(BufferOf(clip.file)));
    }
    alSourcePlay(voice.source);
  }
  void Stop(int id) {
    if (Voice* voice = Find(id)) Halt(*voice);
  }
  void SetVolume(int id, float volume) {
    if (Voice* voice = Find(id)) alSourcef(voice->source, AL_GAIN, volume);
  }
  void Release(int id) {
    if (Voice* voice = Find(id)) Drop(*voice);
    voices_.erase(id);
  }
  // Decodes a file at its first use and keeps the buffer until the device closes. A file that
  // can't be opened keeps the entry 0, so it isn't tried again; OpenAL takes 0 as no buffer.
  ALuint BufferOf(const std::string& file) {
    auto [place, fresh] = clips_.try_emplace(file, 0);
    if (!fresh) return place->second;
    if (auto clip = ClipFile::Open(file)) {
      alGenBuffers(1, &place->second);
      Upload(place->second, *clip, clip->Read(clip->Seconds(), false));
    }
    return place->second;
  }
  void SetPaused(bool paused) {
    // Pausing the device is an extension of OpenAL Soft, so the function is looked up at run time;
    // without it, nothing happens.
    auto call = reinterpret_cast<void (*)(ALCdevice*)>(
        alcGetProcAddress(device_, paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
    if (call) call(device_);
  }

  bool Streams() const {
    for (const auto& [id, voice] : voices_)
      if (voice.stream) return true;
    return false;
  }
  void FeedStreams() {
    for (auto& [id, voice] : voices_)
      if (voice.stream) Feed(voice);
  }

 private:
  struct Voice {
    ALuint source = 0;
    std::optional<ClipFile> stream;
    std::array<ALuint, 4> parts{};
    bool loop = false;
  };

  Voice* Find(int id) {
    auto found = voices_.find(id);
    return found == voices_.end() ? nullptr : &found->second;
  }
  // Always as stereo: OpenAL places mono sounds in space, which makes them quieter than stereo music.
  static void Upload(ALuint buffer, const ClipFile& clip, std::vector<int16_t> samples) {
    if (clip.Channels() == 1) {
      std::vector<int16_t> both;
      both.reserve(2 * samples.size());
      // Writes each sample twice, for left and right: 5, 7 becomes 5, 5, 7, 7.
      for (int16_t sample : samples) both.insert(both.end(), 2, sample);
      samples = std::move(both);
    }
    alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * sizeof(int16_t)),
                 clip.Rate());
  }
  static bool Fill(Voice& voice, ALuint buffer) {
    std::vector<int16_t> samples = voice.stream->Read(StreamPart, voice.loop);
    if (samples.empty()) return false;
    Upload(buffer, *voice.stream, std::move(samples));
    return true;
  }
  // Refills the buffers that have been played and queues them again. At the end of the file Fill
  // fails, the queue shrinks with each played buffer, and the voice halts once it is empty.
  static void Feed(Voice& voice) {
    ALint played = 0, queued = 0, state = 0;
    alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
      ALuint buffer = 0;
      alSourceUnqueueBuffers(voice.source, 1, &buffer);
      if (Fill(voice, buffer)) alSourceQueueBuffers(voice.source, 1, &buffer);
    }
    alGetSourcei(voice.source, AL_BUFFERS_QUEUED, &queued);
    // A source that ran dry stays stopped even after new buffers are queued, so it has to be
    // started again below.
    alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
    if (queued == 0)
      Halt(voice);
    else if (state == AL_STOPPED)  // buffer underrun
      alSourcePlay(voice.source);
  }
  // The order matters: OpenAL rejects a buffer change on a playing source and the deletion of
  // attached buffers. The four parts exist just while a stream is set, hence the return before
  // they are deleted.
  static void Halt(Voice& voice) {
    alSourceStop(voice.source);
    alSourcei(voice.source, AL_BUFFER, 0);  // also releases queued buffers
    if (!voice.stream) return;
    voice.stream.reset();
    alDeleteBuffers(ALsizei(voice.parts.size()), voice.parts.data());
  }
  static void Drop(Voice& voice) {
    Halt(voice);
    alDeleteSources(1, &voice.source);
  }

  ALCdevice* device_ = nullptr;
  ALCcontext* context_ = nullptr;
  std::map<int, Voice> voices_;
  std::map<std::string, ALuint> clips_;
};

using Order = std::function<void(Device&)>;

// Owns the thread and the queue between it and the callers. The mutex guards the queue and both
// flags; the device needs none, as it lives inside Run.
class Worker {
 public:
  Worker() : thread_([this] { Run(); }) {}
  // Setting the flag under the mutex ensures that the thread can't miss it between its check and
  // its sleep. Orders that it hasn't taken by then are dropped.
  ~Worker() {
    {
      std::lock_guard guard(lock_);
      closing_ = true;
    }
    wake_.notify_one();
    thread_.join();
  }
  void Post(Order order) {
    {
      std::lock_guard guard(lock_);
      if (silent_) return;
      orders_.push_back(std::move(order));
    }
    wake_.notify_one();
  }

 private:
  void Run() {
    // A local variable, so that the context is opened, used and closed on this one thread.
    Device device;
    if (!device.Open()) {
      Log::Info("Mixer", "no sound device: the game stays silent");
      std::lock_guard guard(lock_);
      // Later posts return early from now on; otherwise the queue would grow with nobody to empty
      // it.
      silent_ = true;
      orders_.clear();
      return;
    }
    std::vector<Order> batch;
    std::unique_lock guard(lock_);
    while (!closing_) {
      if (orders_.empty()) {
        // With a stream it wakes after 200 ms at the latest, in time for buffers of 0.25 s.
        // Without one it sleeps until an order arrives or the worker closes.
        if (device.Streams())
          wake_.wait_for(guard, StreamTick);
        else
          wake_.wait(guard, [this] { return closing_ || !orders_.empty(); });
      }
      // Takes the whole queue at once and runs it unlocked, so callers can post while a file is
      // being decoded.
      batch.swap(orders_);
      guard.unlock();
      for (const Order& order : batch) Guarded("Mixer", [&] { order(device); });
      batch.clear();
      device.FeedStreams();
      guard.lock();
    }
  }

  std::mutex lock_;
  std::condition_variable wake_;
  std::vector<Order> orders_;
  bool closing_ = false, silent_ = false;
  std::thread thread_;  // declared last: it uses the other members
};

std::unique_ptr<Worker> worker;

void Post(Order order) {
  if (worker) worker->Post(std::move(order));
}

}  // namespace

namespace Mixer {

void Open() {
  if (!worker) worker = std::make_unique<Worker>();
}
void Close() { worker.reset(); }
void SetPaused(bool paused) {
  Post([=](Device& device) { device.SetPaused(paused); });
}

// Ids start at 1 and need no device: the source behind one is created at its first Play.
int NewVoice() {
  static int last = 0;
  return ++last;
}
void Play(int voice, Clip clip) {
  Post([voice, clip = std::move(clip), asked = Time::now()](Device& device) {
    // An effect that waited 300 ms behind other orders is skipped, while a looping clip starts
    // however late it is.
    if (!clip.loop && Time::now() - asked > StaleAfter) return;
    device.Play(voice, clip);
  });
}
void Stop(int voice) {
  Post([=](Device& device) { device.Stop(voice); });
}
void SetVolume(int voice, float volume) {
  Post([=](Device& device) { device.SetVolume(voice, volume); });
}
void Release(int voice) {
  Post([=](Device& device) { device.Release(voice); });
}
// Fills the shared buffer ahead of time, so that the first Play needn't decode the file. Streamed
// clips don't use that buffer.
void Preload(std::string file) {
  Post([file = std::move(file)](Device& device) { device.BufferOf(file); });
}

}  // namespace Mixer
