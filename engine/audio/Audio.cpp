#include "engine/audio/Audio.h"
#include "engine/assets/Assets.h"
#include <algorithm>
#include <atomic>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <dlfcn.h>
#include <mutex>
#include <SDL2/SDL.h>
#include <thread>
#include <vorbis/vorbisfile.h>

namespace Engine {

static constexpr int rate = 44100;
static constexpr float fade = 0.004f;  // seconds in which a voice comes or goes, so that nothing clicks
// Seconds from which on a clip is decoded while it plays: a minute of music would take 10 MB.
static constexpr float longClip = 15;

struct Samples {
    std::string file;                // as read; emptied once decoded
    std::vector<std::int16_t> data;  // interleaved; of a long clip nothing: each voice decodes for itself
    std::size_t frames = 0;
    int channels = 1;
    float step = 1;  // source frames an output frame
    bool isLong = false;
    std::atomic<bool> ready = false;
};

// ---- Reading ogg vorbis from memory ----
namespace {
struct Reader {
    const std::string* data;
    std::size_t at = 0;
};
std::size_t ReadBytes(void* into, std::size_t size, std::size_t count, void* source) {
    auto& r = *static_cast<Reader*>(source);
    auto bytes = std::min(size * count, r.data->size() - r.at);
    std::memcpy(into, r.data->data() + r.at, bytes);
    r.at += bytes;
    return size ? bytes / size : 0;
}
int SeekBytes(void* source, ogg_int64_t offset, int whence) {
    auto& r = *static_cast<Reader*>(source);
    auto at = offset + (whence == SEEK_CUR ? ogg_int64_t(r.at) : whence == SEEK_END ? ogg_int64_t(r.data->size()) : 0);
    if (at < 0 || at > ogg_int64_t(r.data->size()))
        return -1;
    r.at = std::size_t(at);
    return 0;
}
long TellBytes(void* source) { return long(static_cast<Reader*>(source)->at); }

struct VorbisFile {
    Reader reader;
    OggVorbis_File file{};
    bool open;
    explicit VorbisFile(const std::string& data) : reader{&data} {
        open = ov_open_callbacks(&reader, &file, nullptr, 0, {ReadBytes, SeekBytes, nullptr, TellBytes}) == 0;
    }
    ~VorbisFile() {
        if (open)
            ov_clear(&file);
    }
};

void Decode(Samples& samples) {
    VorbisFile vorbis(samples.file);
    if (vorbis.open) {
        auto total = ov_pcm_total(&vorbis.file, -1);
        samples.data.resize(std::size_t(std::max<ogg_int64_t>(0, total)) * samples.channels);
        std::size_t bytes = samples.data.size() * 2, done = 0;
        int section = 0;
        for (long got; done < bytes &&
            (got = ov_read(&vorbis.file, reinterpret_cast<char*>(samples.data.data()) + done,
                 int(std::min<std::size_t>(bytes - done, 1 << 16)), 0, 2, 1, &section)) != 0;)
            if (got > 0)
                done += std::size_t(got);  // holes in damaged files are skipped
        samples.data.resize(done / 2);
        samples.frames = samples.data.size() / std::size_t(samples.channels);
    }
    samples.file = {};
    samples.ready = true;
}

// Reads a long clip piece by piece, as its voice goes on: a thousandth of a processor's time.
class Stream {
    VorbisFile vorbis;
    std::size_t channels, first = 0;  // first: which frame the piece begins with
    std::vector<std::int16_t> piece;

public:
    explicit Stream(const Samples& samples) : vorbis(samples.file), channels(std::size_t(samples.channels)) {}
    // This frame and the next one behind it. Going back is for loops: it takes longer.
    const std::int16_t* At(std::size_t frame) {
        if (frame < first) {
            ov_pcm_seek(&vorbis.file, 0);
            first = 0;
            piece.clear();
        }
        while (frame + 2 > first + piece.size() / channels) {
            const std::size_t heard = std::min(frame - first, piece.size() / channels);
            piece.erase(piece.begin(), piece.begin() + std::ptrdiff_t(heard * channels));
            first += heard;
            const std::size_t kept = piece.size();
            piece.resize(kept + 4096);
            int section = 0;
            long got = ov_read(&vorbis.file, reinterpret_cast<char*>(&piece[kept]), 4096 * 2, 0, 2, 1, &section);
            if (got != 0)  // below 0: a hole in a damaged file, which is skipped
                piece.resize(kept + std::size_t(std::max(got, 0L)) / 2);
            else
                std::fill(piece.begin() + std::ptrdiff_t(kept), piece.end(), std::int16_t(0));  // shorter than it said
        }
        return &piece[(frame - first) * channels];
    }
};
}

struct Voice {
    std::shared_ptr<Samples> samples;
    std::unique_ptr<Stream> stream;  // of a long clip
    std::atomic<float> gain = 1;     // wanted; the heard one follows within the fade
    std::atomic<bool> stopped = false, loop = false;
    double position = 0;  // the mixer's own
    float heard = 0;
};

struct Audio::Mixer {
    SDL_AudioDeviceID device = 0;
    std::mutex voicesLock;
    std::vector<std::shared_ptr<Voice>> voices;
    std::atomic<float> peak = 0;
    float squeeze = 1;  // the limiter's present gain
    std::atomic<bool> silent = false;
    float loudness = 1;  // follows `silent` softly

    std::mutex jobsLock;
    std::condition_variable jobsWaiting;
    std::deque<std::shared_ptr<Samples>> jobs;
    bool ending = false;
    std::thread worker{[this] { Work(); }};

    ~Mixer() {
        if (device)
            SDL_CloseAudioDevice(device);
        {
            std::lock_guard lock(jobsLock);
            ending = true;
        }
        jobsWaiting.notify_all();
        worker.join();
    }
    void Work() {
        std::unique_lock lock(jobsLock);
        while (true) {
            jobsWaiting.wait(lock, [&] { return ending || !jobs.empty(); });
            if (ending)
                return;
            auto next = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            Decode(*next);
            lock.lock();
        }
    }
    void Add(std::shared_ptr<Samples> samples) {
        {
            std::lock_guard lock(jobsLock);
            jobs.push_back(std::move(samples));
        }
        jobsWaiting.notify_one();
    }
    void Mix(float* out, int frames) {
        std::fill(out, out + frames * 2, 0.0f);
        std::lock_guard lock(voicesLock);
        for (auto& voice : voices)
            MixVoice(*voice, out, frames);
        std::erase_if(voices, [](auto& v) { return v->stopped && v->heard <= 0; });
        // Many voices add up: louder moments are pressed together softly instead of cut off.
        float highest = 0;
        for (int i = 0; i < frames * 2; ++i)
            highest = std::max(highest, std::abs(out[i]));
        float wanted = highest > 0.6f ? (0.6f + 0.35f * std::tanh((highest - 0.6f) / 0.9f)) / highest : 1;
        float from = squeeze, to = wanted < squeeze ? wanted : squeeze + (wanted - squeeze) * 0.15f;
        // It comes down softly, too, but is there when the first sample needs it: a sharp attack would be cut off.
        auto loud = [&](float sample) { return std::abs(sample) * from > 0.95f; };
        auto rampEnd = std::find_if(out, out + std::min(frames, 64) * 2, loud);
        const auto ramp = float((rampEnd - out) / 2 + 1);
        for (int i = 0; i < frames; ++i) {
            loudness += std::clamp((silent ? 0.0f : 1.0f) - loudness, -1 / (fade * rate), 1 / (fade * rate));
            float gain = (from + (to - from) * std::min(1.0f, float(i + 1) / ramp)) * loudness;
            for (int c = 0; c < 2; ++c)
                out[i * 2 + c] = std::clamp(out[i * 2 + c] * gain, -1.0f, 1.0f);
        }
        squeeze = to;
        peak = std::max(peak.load(), highest * to * loudness);
    }
    static void MixVoice(Voice& voice, float* out, int frames) {
        if (!voice.samples->ready) {
            if (voice.stopped)
                voice.heard = 0;
            return;
        }
        auto& s = *voice.samples;
        auto count = s.frames;
        if (count < 2) {
            voice.stopped = true;
            voice.heard = 0;
            return;
        }
        float target = voice.stopped ? 0 : voice.gain.load(), change = 1 / (fade * rate);
        if (voice.position == 0)
            voice.heard = target;  // files begin softly themselves
        for (int i = 0; i < frames; ++i) {
            voice.heard += std::clamp(target - voice.heard, -change, change);
            auto at = std::size_t(voice.position);
            if (at >= count - 1) {
                if (!voice.loop) {
                    voice.stopped = true;
                    voice.heard = 0;
                    return;
                }
                voice.position -= double(count - 1);
                at = 0;
            }
            float part = float(voice.position - double(at)), gain = voice.heard / 32768;
            auto* a = voice.stream ? voice.stream->At(at) : &s.data[at * std::size_t(s.channels)];
            auto* b = a + s.channels;
            float left = (a[0] + (b[0] - a[0]) * part) * gain;
            float right = s.channels > 1 ? (a[1] + (b[1] - a[1]) * part) * gain : left;
            out[i * 2] += left;
            out[i * 2 + 1] += right;
            voice.position += s.step;
            if (voice.stopped && voice.heard <= 0)
                return;
        }
    }
};

// A machine without a sound card is no fault; ALSA would fill the terminal with it.
static void SayNothing(const char*, int, const char*, int, const char*, ...) {}
static void QuietenAlsa() {
    if (auto* library = dlopen("libasound.so.2", RTLD_LAZY))
        if (auto set = reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(library, "snd_lib_error_set_handler")))
            set(SayNothing);
}

Audio::Audio(bool openDevice) : mixer(std::make_unique<Mixer>()) {
    if (openDevice)
        QuietenAlsa();
    if (!openDevice || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return;
    SDL_AudioSpec wanted{}, got{};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;  // 12 ms
    wanted.userdata = mixer.get();
    wanted.callback = [](void* m, Uint8* out, int bytes) {
        static_cast<Mixer*>(m)->Mix(reinterpret_cast<float*>(out), bytes / 8);
    };
    mixer->device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, 0);
    if (mixer->device)
        SDL_PauseAudioDevice(mixer->device, 0);
}
Audio::~Audio() = default;

void Audio::SetSilent(bool silent) { mixer->silent = silent; }
float Audio::TakePeak() { return mixer->peak.exchange(0); }
void Audio::Mix(float* stereo, int frames) { mixer->Mix(stereo, frames); }

AudioClipPtr Audio::FindClip(const std::string& name) {
    auto [at, isNew] = clips.try_emplace(name);
    auto* assets = world().FindService<Assets>();
    if (!isNew && (at->second || !assets || !assets->Has(name + ".ogg")))
        return at->second;  // a missing one may have come with a bundle
    auto file = assets ? assets->ReadText(name + ".ogg") : std::nullopt;
    if (!file) {
        world().journal.Write(Severity::Error, name + ".ogg: no such sound");
        return nullptr;
    }
    auto samples = std::make_shared<Samples>();
    samples->file = std::move(*file);
    VorbisFile vorbis(samples->file);
    if (!vorbis.open) {
        world().journal.Write(Severity::Error, name + ".ogg: not a sound in ogg vorbis");
        return nullptr;
    }
    auto* info = ov_info(&vorbis.file, -1);
    if (info->channels > 2) {
        world().journal.Write(Severity::Error, name + ".ogg: more than two channels");
        return nullptr;
    }
    samples->channels = info->channels;
    samples->step = float(info->rate) / rate;
    auto clip = std::make_shared<AudioClip>();
    clip->name = name;
    clip->length = float(ov_time_total(&vorbis.file, -1));
    clip->samples = samples;
    if (clip->length > longClip) {
        samples->isLong = samples->ready = true;
        samples->frames = std::size_t(std::max<ogg_int64_t>(0, ov_pcm_total(&vorbis.file, -1)));
    } else
        mixer->Add(samples);
    return at->second = clip;
}

// ---- AudioSource ----
void AudioSource::Play() {
    Stop();
    auto* audio = world().FindService<Audio>();
    if (!clip || !audio)
        return;
    startedAt = world().scheduler.RealNow();
    voice = std::make_shared<Voice>();
    voice->samples = clip->samples;
    if (clip->samples->isLong)
        voice->stream = std::make_unique<Stream>(*clip->samples);
    voice->loop = loop;
    Tell();
    std::lock_guard lock(audio->mixer->voicesLock);
    // On a machine without sound nobody mixes, and so nobody else would let them go.
    std::erase_if(audio->mixer->voices, [](auto& v) { return v->stopped && v->heard <= 0; });
    audio->mixer->voices.push_back(voice);
}

void AudioSource::Stop() {
    if (voice)
        voice->stopped = true;
    voice.reset();
    startedAt = -1;
}

void AudioSource::Tell() {
    if (voice)
        voice->gain = IsActiveAndEnabled() ? volume : 0;
}
void AudioSource::SetVolume(float value) {
    volume = value;
    Tell();
}
bool AudioSource::IsPlaying() const {
    return startedAt >= 0 && (loop || world().scheduler.RealNow() < startedAt + clip->length);
}
float AudioSource::Time() const {
    if (!IsPlaying())
        return 0;
    double t = world().scheduler.RealNow() - startedAt;
    return float(loop && clip->length > 0 ? std::fmod(t, clip->length) : t);
}

void AudioModule(World& world, bool openDevice) {
    auto& audio = world.AddService(std::make_unique<Audio>(openDevice));
    world.onPause.Add(&audio, [&audio](bool paused) { audio.SetSilent(paused); });
    world.components.Add<AudioSource>();
}

}
