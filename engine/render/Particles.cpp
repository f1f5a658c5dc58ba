#include "engine/render/Particles.h"
#include "engine/assets/Assets.h"
#include "engine/render/Screen.h"

namespace Engine {

void Reflection<Curve>::Describe(Type& type) {
    Reflection<std::vector<Vec2>>::Describe(type);  // its only member
    static_assert(sizeof(Curve) == sizeof(std::vector<Vec2>));
}

float Curve::At(float time, float otherwise) const {
    if (points.empty())
        return otherwise;
    if (time <= points[0].x)
        return points[0].y;
    for (std::size_t i = 1; i < points.size(); ++i)
        if (time < points[i].x)
            return points[i - 1].y +
                (points[i].y - points[i - 1].y) * (time - points[i - 1].x) / (points[i].x - points[i - 1].x);
    return points.back().y;
}

static Color ColorAt(const std::vector<Color>& colors, float time) {
    if (colors.empty())
        return {};
    float at = time * float(colors.size() - 1);
    auto i = std::min(std::size_t(at), colors.size() - 1);
    return i + 1 < colors.size() ? Lerp(colors[i], colors[i + 1], at - float(i)) : colors[i];
}

template <class F> static void EachBelow(ParticleSystem& self, bool withChildren, F&& act) {
    if (!withChildren)
        return act(self);
    for (auto* system : self.object().GetComponentsInChildren<ParticleSystem>())
        act(*system);
}

// Empty when an effect with these settings leaves time for the game.
static std::string ProblemOf(const ParticleSettings& s) {
    auto outside = [](float value, float least, float most) { return !(value >= least && value <= most); };
    if (outside(s.rate, 0, 100'000))
        return "rate: from 0 to 100000 particles a second expected";
    if (outside(float(s.maxParticles), 0, 100'000))
        return "maxParticles: from 0 to 100000 expected";
    if (s.loop && outside(s.duration, 0.01f, 1e6f))
        return "duration: of a loop from 0.01 to 1000000 seconds expected";
    for (std::size_t i = 0; i < s.bursts.size(); ++i)
        for (float count : {s.bursts[i].count.from, s.bursts[i].count.to})
            if (outside(count, 0, 100'000))
                return "bursts[" + std::to_string(i) + "].count: from 0 to 100000 particles expected";
    return {};
}

void ParticleSystem::OnAwake() {
    if (auto problem = ProblemOf(settings); !problem.empty()) {
        world().journal.Write(Severity::Error, object().FullPath() + ": " + problem);
        settings = {};
    }
}
void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (playOnEnable)
        Play(false);
}
void ParticleSystem::OnDisable() {
    Stop(false, true);
    Renderer::OnDisable();
}

void ParticleSystem::Play(bool withChildren) {
    EachBelow(*this, withChildren, [](ParticleSystem& s) {
        if (!s.IsActiveAndEnabled())
            return;
        if (std::exchange(s.paused, false) && s.playing)
            return;
        if (!s.IsAlive())
            s.random.Seed(std::uint64_t(s.seed ? s.seed : s.object().instanceId()) * 0x9E3779B97F4A7C15u +
                std::uint64_t(s.plays++));
        s.playing = true;
        s.time = -s.settings.delay;
        s.owed = 0;
        s.nextBurst = 0;
        s.Wake();
        if (s.settings.delay <= 0)
            s.Advance(0);  // bursts at the start are seen at once
    });
}
void ParticleSystem::Stop(bool withChildren, bool clear) {
    EachBelow(*this, withChildren, [clear](ParticleSystem& s) {
        s.playing = s.paused = false;
        if (clear)
            s.Clear(false);
    });
}
void ParticleSystem::Pause(bool withChildren) {
    EachBelow(*this, withChildren, [](ParticleSystem& s) { s.paused = true; });
}
void ParticleSystem::Clear(bool withChildren) {
    EachBelow(*this, withChildren, [](ParticleSystem& s) {
        s.particles.clear();
        s.trails.clear();
    });
}
void ParticleSystem::Emit(int count) {
    if (!IsActiveAndEnabled())
        return;
    Wake();
    for (int i = 0; i < count; ++i)
        Spawn(0);
}
void ParticleSystem::Wake() {
    if (listed)
        return;
    listed = true;
    Screen::Of(world()).Add(this);
}

void ParticleSystem::Spawn(float age) {
    auto& s = settings;
    if (int(particles.size()) >= s.maxParticles)
        return;
    auto pick = [this](Span span) { return span.from == span.to ? span.from : random.Range(span.from, span.to); };
    Vec3 at(0);
    float around = random.Range(0.0f, 6.2831853f);
    switch (s.shape) {
    case EmitterShape::Point: break;
    case EmitterShape::Circle:
        at = Vec3(std::cos(around), std::sin(around), 0) * (s.shapeSize.x * std::sqrt(random.Value()));
        break;
    case EmitterShape::Ring: at = Vec3(std::cos(around), std::sin(around), 0) * s.shapeSize.x; break;
    case EmitterShape::Box:
        at = {random.Range(-1.0f, 1.0f) * s.shapeSize.x, random.Range(-1.0f, 1.0f) * s.shapeSize.y,
            random.Range(-1.0f, 1.0f) * s.shapeSize.z};
        break;
    case EmitterShape::Line: at.x = random.Range(-1.0f, 1.0f) * s.shapeSize.x; break;
    }
    float way = glm::radians(s.direction + random.Range(-1.0f, 1.0f) * s.spread);
    Vec3 direction{std::cos(way), std::sin(way), 0};
    if (s.outwards && glm::dot(at, at) > 1e-12f)
        direction = glm::normalize(at);

    Particle p{at, direction * pick(s.speed), age, std::max(pick(s.life), 1e-3f), pick(s.size), pick(s.angle),
        pick(s.spin), startColor, 0};
    if (!s.colors.empty())
        p.color = p.color * s.colors[std::size_t(random.Range(0, int(s.colors.size())))];
    if (!s.sprites.empty() && s.frameRate <= 0)
        p.sprite = std::uint16_t(random.Range(0, int(s.sprites.size())));
    if (!s.local) {
        auto& m = object().WorldMatrix();
        p.position = Vec3(m * Vec4(p.position, 1));
        p.velocity = Vec3(m * Vec4(p.velocity, 0));
        p.size *= glm::length(Vec3(m[0]));
    }
    p.position += p.velocity * age;
    particles.push_back(p);
    if (s.trail.time > 0)
        trails.emplace_back();
}

void ParticleSystem::Advance(float seconds) {
    if (paused)
        return;
    auto& s = settings;
    // Motion first, so that new particles start where they are born.
    Vec3 pull = s.force - Vec3(0, s.gravity, 0);
    float scale = s.local ? 1 : glm::length(Vec3(object().WorldMatrix()[0]));
    float slower = s.drag > 0 ? std::exp(-s.drag * seconds) : 1;
    const bool trailing = !trails.empty();
    for (std::size_t i = 0; i < particles.size();) {
        auto& p = particles[i];
        p.age += seconds;
        if (p.age >= p.life) {
            p = particles.back();
            particles.pop_back();
            if (trailing) {
                trails[i] = std::move(trails.back());
                trails.pop_back();
            }
            continue;
        }
        p.velocity = (p.velocity + pull * (seconds * scale)) * slower;
        p.position += p.velocity * (seconds * s.speedOverLife.At(p.age / p.life));
        p.angle += p.spin * seconds;
        if (trailing) {
            auto& trail = trails[i];
            for (auto& point : trail)
                point.w += seconds;
            std::erase_if(trail, [&](auto& point) { return point.w > s.trail.time; });
            trail.emplace_back(p.position, 0);
        }
        ++i;
    }
    if (playing) {
        float before = time;
        time += seconds;
        do {
            float until = std::min(time, s.duration);
            for (; nextBurst < s.bursts.size() && s.bursts[nextBurst].time <= until; ++nextBurst) {
                auto& burst = s.bursts[nextBurst];
                for (int n = int(std::lround(random.Range(burst.count.from, burst.count.to))); n > 0; --n)
                    Spawn(std::max(time - burst.time, 0.0f));
            }
            if (s.rate > 0 && until > std::max(before, 0.0f)) {
                owed += (until - std::max(before, 0.0f)) * s.rate;
                for (; owed >= 1; --owed)
                    Spawn((owed - 1) / s.rate + time - until);
            }
            if (time < s.duration)
                break;
            if (!s.loop || s.duration <= 0) {
                playing = false;
                break;
            }
            time -= s.duration;
            before = 0;
            nextBurst = 0;
        } while (true);
    }
    if (!IsAlive()) {
        listed = false;
        onFinished();
    }
}

Bounds ParticleSystem::LocalBounds() const {
    if (particles.empty())
        return {};
    Bounds all{Vec3(1e30f), Vec3(-1e30f)};
    for (auto& p : particles) {
        Vec3 at = settings.local ? p.position : object().ToLocal(p.position);
        all.min = glm::min(all.min, at - p.size / 2);
        all.max = glm::max(all.max, at + p.size / 2);
    }
    return all;
}

// A band of quads along the points, each with its half width, turned to the viewer.
template <class At>
static void DrawBand(Painter& painter, const Sprite* sprite, const Paint& paint, int count, At&& at) {
    thread_local std::vector<MeshVertex> vertices;  // kept warm; a band is drawn within the call
    thread_local std::vector<std::uint16_t> triangles;
    vertices.clear();
    triangles.clear();
    if (count < 2)
        return;
    Vec3 toViewer = glm::cross(painter.ViewRight(), painter.ViewUp());
    for (int i = 0; i < count; ++i) {
        auto [position, half, color] = at(i);
        Vec3 along = std::get<0>(at(std::min(i + 1, count - 1))) - std::get<0>(at(std::max(i - 1, 0)));
        Vec3 side = glm::cross(along, toViewer);
        float length = glm::length(side);
        side = length > 1e-9f ? side * (half / length) : Vec3(0);
        float u = float(i) / float(count - 1);
        vertices.push_back({position - side, {u, 0}, color});
        vertices.push_back({position + side, {u, 1}, color});
        if (i)
            for (int k : {-2, 0, 1, -2, 1, -1})
                triangles.push_back(std::uint16_t(2 * i + k));
    }
    painter.Mesh(sprite, vertices.data(), vertices.size(), triangles.data(), triangles.size(), paint);
}

void ParticleSystem::Draw(Painter& painter) {
    if (particles.empty())
        return;
    auto& s = settings;
    Mat4 place = s.local ? object().WorldMatrix() : Mat4(1);
    float scale = s.local ? glm::length(Vec3(place[0])) : 1;
    painter.SetTransform(Mat4(1));
    Paint paint = MakePaint(Color{}, s.blend, true);
    if (!spot)
        spot = SpriteRef("engine/spot");
    Vec3 right = painter.ViewRight(), up = painter.ViewUp();

    for (std::size_t i = 0; i < trails.size(); ++i) {
        auto& points = trails[i];
        Color color = particles[i].color * s.trail.color;
        color.a *= s.alphaOverLife.At(particles[i].age / particles[i].life);
        DrawBand(painter, nullptr, paint, int(points.size()), [&](int k) {
            float left = 1 - points[std::size_t(k)].w / s.trail.time;
            return std::tuple(Vec3(place * Vec4(Vec3(points[std::size_t(k)]), 1)), s.trail.width / 2 * left * scale,
                color.WithAlpha(color.a * left));
        });
    }
    for (auto& p : particles) {
        float t = p.age / p.life;
        auto frame =
            s.frameRate > 0 && !s.sprites.empty() ? std::size_t(p.age * s.frameRate) % s.sprites.size() : p.sprite;
        auto* sprite = s.sprites.empty() ? spot.Get(world()).get()
                                         : s.sprites[std::min(frame, s.sprites.size() - 1)].Get(world()).get();
        Color color = p.color * ColorAt(s.colorOverLife, t);
        color.a *= s.alphaOverLife.At(t);
        float half = p.size * s.sizeOverLife.At(t) / 2 * scale;
        if (half <= 0 || color.a <= 0)
            continue;
        Vec3 at = Vec3(place * Vec4(p.position, 1));
        float angle = glm::radians(p.angle), tall = half;
        float wide = sprite && sprite->height > 0 ? half * sprite->width / sprite->height : half;
        if (s.alongFlight || s.stretch > 0) {
            Vec3 flight = Vec3(place * Vec4(p.velocity, 0));
            float x = glm::dot(flight, right), y = glm::dot(flight, up);
            if (x != 0 || y != 0)
                angle = std::atan2(y, x) + (s.alongFlight ? glm::radians(p.angle) : 0);
            wide += std::hypot(x, y) * s.stretch / 2;
        }
        float c = std::cos(angle), n = std::sin(angle);
        Vec3 x = (right * c + up * n) * wide, y = (up * c - right * n) * tall;
        const Vec3 corners[4] = {at - x - y, at + x - y, at + x + y, at - x + y};
        const Color colors[4] = {color, color, color, color};
        painter.Corners(sprite, corners, colors, paint);
    }
}

// ---- trails -----------------------------------------------------------------------------------------
void TrailRenderer::OnLateUpdate() {
    float seconds = world().scheduler.DeltaTime();
    for (auto& p : points)
        p.age += seconds;
    auto old = std::find_if(points.begin(), points.end(), [this](auto& p) { return p.age < time; });
    points.erase(points.begin(), old);
    if (!emitting)
        return;
    Vec3 now = object().WorldPosition();
    if (points.empty() || glm::distance(points.back().position, now) >= minDistance)
        points.push_back({now, 0});
}
void TrailRenderer::OnDisable() {
    points.clear();
    Renderer::OnDisable();
}
Bounds TrailRenderer::LocalBounds() const {
    Bounds all;
    for (auto& p : points) {
        Vec3 at = object().ToLocal(p.position);
        all.min = glm::min(all.min, at);
        all.max = glm::max(all.max, at);
    }
    return all;
}
void TrailRenderer::Draw(Painter& painter) {
    if (points.empty())
        return;
    painter.SetTransform(Mat4(1));
    float scale = glm::length(Vec3(object().WorldMatrix()[0]));
    int count = int(points.size()) + (emitting ? 1 : 0);  // up to where the object is now
    DrawBand(painter, sprite ? sprite.Get(world()).get() : nullptr, MakePaint(Color{}, blend, true), count, [&](int i) {
        i = count - 1 - i;
        bool head = i == int(points.size());
        float t = head ? 0 : std::min(points[std::size_t(i)].age / time, 1.0f);
        return std::tuple(head ? object().WorldPosition() : points[std::size_t(i)].position,
            (startWidth + (endWidth - startWidth) * t) / 2 * scale, Lerp(startColor, endColor, t));
    });
}

}
