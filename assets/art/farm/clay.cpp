// Draws the clay figures that clay.js describes: distance fields, eight rays at a time.
// Build: clang++ -O3 -march=native -ffast-math -std=c++20 clay.cpp -o clay -pthread. make-farm.mjs does it and talks to
// it over its pipes.
#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdio>
#include <thread>
#include <vector>
typedef float F __attribute__((ext_vector_type(8)));
typedef int Mask __attribute__((ext_vector_type(8)));
static F sqrt_(F a) {
    for (int i = 0; i < 8; i++)
        a[i] = __builtin_sqrtf(a[i]);
    return a;
}
static F max_(F a, F b) { return __builtin_elementwise_max(a, b); }
static F min_(F a, F b) { return __builtin_elementwise_min(a, b); }
static F abs_(F a) { return __builtin_elementwise_abs(a); }
static F clamp(F a, F l, F h) { return min_(max_(a, l), h); }
static F mix(F a, F b, F t) { return a + (b - a) * t; }
static F smooth(float a, float b, F x) {
    F t = clamp((x - a) / (b - a), F(0.f), F(1.f));
    return t * t * (3.f - 2.f * t);
}
static bool any(Mask m) { return __builtin_reduce_or(m) != 0; }
static F pick(Mask m, F a, F b) { return m ? a : b; }
struct V {
    F x, y, z;
    V operator+(V o) const { return {x + o.x, y + o.y, z + o.z}; }
    V operator-(V o) const { return {x - o.x, y - o.y, z - o.z}; }
    V operator*(V o) const { return {x * o.x, y * o.y, z * o.z}; }
    V operator*(F k) const { return {x * k, y * k, z * k}; }
};
static V vec(float x, float y, float z) { return {F(x), F(y), F(z)}; }
static F dot(V a, V b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
static F length(V a) { return sqrt_(dot(a, a)); }
static V normal(V a) { return a * (1.f / max_(length(a), F(1e-9f))); }
static V mix(V a, V b, F t) { return {mix(a.x, b.x, t), mix(a.y, b.y, t), mix(a.z, b.z, t)}; }

struct Row {
    float v[4];
};
// layer: 0 all in its colours; n what is marked n, -n that and, in white, all else; both pale, to be multiplied with a
// colour; 1 is drawn in its colours; 99 only the gloss. tone: 0 warm shade, 1 cool.
struct Job {
    int32_t rows, w, h, ss, part, hold, decal, parts, layer;
    float midX, midY, px, gloss, view[9], light[3], tone;
};
static std::vector<Row> u;
static Job job;

static F dist(int kind, V p, const float* r) {
    F flat = sqrt_(p.x * p.x + p.z * p.z);
    switch (kind) {
    case 0: {
        V q{p.x / r[0], p.y / r[1], p.z / r[2]};
        F a = length(q), b = max_(length(V{q.x / r[0], q.y / r[1], q.z / r[2]}), F(1e-4f));
        return pick(a < F(1e-3f), F(-std::min({r[0], r[1], r[2]})), a * (a - 1.f) / b);
    }
    case 1: {
        float b = (r[1] - r[2]) / r[0], a = __builtin_sqrtf(std::max(0.f, 1 - b * b));
        F k = p.y * a - flat * b, end = p.y - r[0];
        return pick(k < F(0.f), sqrt_(flat * flat + p.y * p.y) - r[1],
            pick(k > F(a * r[0]), sqrt_(flat * flat + end * end) - r[2], flat * a + p.y * b - r[1]));
    }
    case 2: {
        V q{abs_(p.x) - r[0] + r[3], abs_(p.y) - r[1] + r[3], abs_(p.z) - r[2] + r[3]};
        return length(V{max_(q.x, F(0.f)), max_(q.y, F(0.f)), max_(q.z, F(0.f))}) +
            min_(max_(q.x, max_(q.y, q.z)), F(0.f)) - r[3];
    }
    case 3: {
        F a = flat - r[0];
        return sqrt_(a * a + p.y * p.y) - r[1];
    }
    case 4: {
        F a = flat - r[1] + r[2], b = abs_(p.y) - r[0] + r[2], x = max_(a, F(0.f)), y = max_(b, F(0.f));
        return min_(max_(a, b), F(0.f)) + sqrt_(x * x + y * y) - r[2];
    }
    case 5: {
        float e = r[3], h = r[0] - e, r1 = r[1] - e, r2 = r[2] - e, kx = r2 - r1, ky = 2 * h;
        F ax = flat - min_(flat, pick(p.y < F(0.f), F(r1), F(r2))), ay = abs_(p.y) - h;
        F t = clamp(((r2 - flat) * kx + (h - p.y) * ky) / (kx * kx + ky * ky), F(0.f), F(1.f)), bx = flat - r2 + kx * t,
          by = p.y - h + ky * t;
        F d = sqrt_(min_(ax * ax + ay * ay, bx * bx + by * by));
        return pick((bx < F(0.f)) & (ay < F(0.f)), -d, d) - e;
    }
    case 6: {
        float l = 1 / __builtin_sqrtf(r[0] * r[0] + r[1] * r[1]), nx = r[1] * l, ny = r[0] * l;
        F a = (abs_(p.x) - r[0]) * nx + p.y * ny + r[3], b = -p.y + r[3], c = abs_(p.z) - r[2] + r[3];
        return length(V{max_(a, F(0.f)), max_(b, F(0.f)), max_(c, F(0.f))}) + min_(max_(a, max_(b, c)), F(0.f)) - r[3];
    }
    case 7: {
        F y = p.y - clamp(p.y, F(0.f), F(r[0]));
        return max_(sqrt_(p.x * p.x + y * y) - r[1], r[2] - p.z);
    }
    default: {  // a smile: an egg below a sagging lip, its corners round
        const float e = r[1] * .10f, w = r[0] - e, h = r[1] - e;
        F x = p.x / w, y = p.y / h, lip = p.y + h * .28f * (1.f - x * x) - h * .10f,
          a = (sqrt_(x * x + y * y) - 1.f) * std::min(w, h);
        F ax = max_(a, F(0.f)), lx = max_(lip, F(0.f));
        return max_(min_(max_(a, lip), F(0.f)) + sqrt_(ax * ax + lx * lx) - e, -.5f - p.z);
    }
    }
}

template <bool colours> static F part(V w, int i, V* colour = nullptr, F* share = nullptr) {
    const float* head = u[i * 2 + 1].v;
    const Row* a = &u[int(head[0])];
    F s(1e3f);
    V c = vec(0, 0, 0);
    F have(0.f);
    for (const Row* end = a + int(head[1]) * 6; a < end; a += 6) {
        int kind = int(a[0].v[0]);
        if (!colours && kind == 9)
            continue;
        auto row = [&](int n) {
            const float* m = a[n].v;
            return w.x * m[0] + w.y * m[1] + w.z * m[2] + m[3];
        };
        V p{row(2), row(3), row(4)};
        const float *r = a[5].v, *q = a[1].v;
        V paint = vec(q[0], q[1], q[2]);
        F mine(1.f);
        if (colours && job.layer && job.layer != 99 && a[0].v[3] != std::abs(job.layer)) {
            paint = job.layer < 0 ? vec(1, 1, 1) : vec(0, 0, 0);
            if (job.layer > 0)
                mine = F(0.f);
        }
        auto blend = [&](F t) { c = mix(c, paint, t), have = mix(have, mine, t); };
        if (kind == 9) {
            float soft = a[0].v[1];
            blend(1.f - smooth(1 - soft, 1 + soft, length(V{p.x / r[0], p.y / r[1], p.z / r[2]})));
            continue;
        }
        float k = std::max(a[0].v[1], 1e-4f);
        bool cut = a[0].v[2] > 0;
        if (!any(length(p) - (q[3] + k + .02f) < (cut ? max_(-s, F(0.f)) : s)))
            continue;
        F d = dist(kind, p, r);
        if (cut) {
            F g = clamp(.5f - .5f * (s + d) / k, F(0.f), F(1.f));
            s = mix(s, -d, g) + k * g * (1.f - g);
            if (colours)
                blend(smooth(.3f, .6f, g));
        } else {
            F g = clamp(.5f + .5f * (s - d) / k, F(0.f), F(1.f));
            s = mix(s, d, g) - k * g * (1.f - g);
            if (colours)
                blend(smooth(.32f, .68f, g));
        }
    }
    if (colours)
        *colour = c * (1.f / max_(have, F(1e-3f))), *share = have;
    return s;
}
/** The whole figure, coarse where it's far: for shade. */
static F whole(V p) {
    F d(1e3f);
    for (int i = 0; i < job.parts; i++) {
        if (u[i * 2 + 1].v[2] > 0)
            continue;
        const float* s = u[i * 2].v;
        F b = length(p - vec(s[0], s[1], s[2])) - s[3];
        if (!any(b < d))
            continue;
        d = min_(d, any((b < d) & (b < F(.25f))) ? part<false>(p, i) : b);
    }
    return d;
}
static V back(V a) {
    const float* m = job.view;
    return {a.x * m[0] + a.y * m[3] + a.z * m[6], a.x * m[1] + a.y * m[4] + a.z * m[7],
        a.x * m[2] + a.y * m[5] + a.z * m[8]};
}
static V seen(V a) {
    const float* m = job.view;
    return {a.x * m[0] + a.y * m[1] + a.z * m[2], a.x * m[3] + a.y * m[4] + a.z * m[5],
        a.x * m[6] + a.y * m[7] + a.z * m[8]};
}

static void ray(F sx, F sy, V& colour, F& alpha) {
    colour = vec(0, 0, 0), alpha = F(0.f);
    int g = job.decal >= 0 ? job.decal : job.part;
    const float* ball = u[g * 2].v;
    V from = back({sx, sy, F(20.f)}), rd = back(vec(0, 0, -1)), oc = from - vec(ball[0], ball[1], ball[2]);
    F b = dot(oc, rd), dd = b * b - dot(oc, oc) + ball[3] * ball[3] * 1.1f;
    Mask live = dd > F(0.f);
    if (!any(live))
        return;
    F root = sqrt_(max_(dd, F(0.f))), t = -b - root, last = -b + root;
    Mask hit = live & 0;
    for (int i = 0; i < 110 && any(live); i++) {
        F d = part<false>(from + rd * t, g);
        hit |= live & (d < F(.0012f));
        live &= ~hit;
        t = pick(live, t + d * .88f, t);
        live &= t < last;
    }
    if (!any(hit))
        return;
    V p = from + rd * t, c;
    F share, own = part<true>(p, job.part, &c, &share);
    alpha = pick(hit, job.decal >= 0 ? smooth(-.004f, .004f, -own) : F(1.f), F(0.f)) * clamp(share, F(0.f), F(1.f));
    if (job.hold >= 0) {
        F x(0.f);
        for (int i = 0; i < 40; i++) {
            F e = part<false>(p - rd * x, job.hold);
            alpha = pick(e < F(-.001f), F(0.f), alpha);
            x += max_(e, F(.012f));
            if (!any((x < F(2.5f)) & (alpha > F(0.f))))
                break;
        }
    }
    if (!any(alpha > F(0.f)))
        return;
    V N = vec(0, 0, 0);
    for (int i = 0; i < 4; i++) {
        float x = (i + 3) >> 1 & 1 ? .5773f : -.5773f, y = i >> 1 & 1 ? .5773f : -.5773f, z = i & 1 ? .5773f : -.5773f;
        N = N + vec(x, y, z) * part<false>(p + vec(x * .004f, y * .004f, z * .004f), g);
    }
    N = normal(N);
    V n = seen(N), L = normal(vec(job.light[0], job.light[1], job.light[2])), l = back(L), one = vec(1, 1, 1);
    F ao(0.f), sh(1.f);
    float w = 1;
    for (int i = 1; i <= 4; i++, w *= .72f) {
        float h = .024f * i * i + .01f;
        ao += (h - min_(whole(p + N * h), F(h))) * (w / h);
    }
    ao = clamp(1.f - ao * .26f, F(0.f), F(1.f));
    F x(.06f);
    for (int i = 0; i < 14; i++) {
        F h = whole(p + N * .04f + l * x);
        sh = min_(sh, .5f + .5f * h / (.16f * x + .01f));
        if (!any((sh > F(0.f)) & (x < F(2.4f))))
            break;
        x += clamp(h, F(.05f), F(.4f));
    }
    sh = smooth(0, 1, sh);
    F dl = dot(n, L), lit = smooth(-.5f, .95f, dl) * mix(F(.6f), F(1.f), sh), lum = dot(c, vec(.3f, .59f, .11f));
    const bool pale = job.layer < 0 || (job.layer > 1 && job.layer < 99);
    F cool = pale ? F(job.tone) : smooth(.6f, .95f, lum);
    V deep = c * mix(vec(.60f, .45f, .62f), vec(.70f, .66f, .90f), cool);
    deep = mix(deep, c * c * vec(.86f, .6f, .72f), .35f * (1.f - (pale ? cool : smooth(.75f, .95f, lum))));
    V r = mix(deep, c * 1.04f, lit) + c * vec(.10f, .095f, .082f) * (smooth(.55f, 1, dl) * sh);
    r = r * mix(vec(.68f, .54f, .64f), one, ao) + c * vec(.05f, .07f, .12f) * ((.5f + .5f * n.y) * ao);
    F edge = 1.f - max_(n.z, F(0.f));
    V gloss = mix(vec(.55f, .6f, .95f), vec(1, .93f, .8f), smooth(-.4f, .6f, n.y - n.x * .6f)) *
        (edge * edge * edge * .22f * ao * (job.layer == 99 ? F(1.1f) : .4f + lum));
    F s2 = max_(dot(n, normal(L + vec(0, 0, 1))), F(0.f));
    s2 *= s2;
    F s4 = s2 * s2, s8 = s4 * s4, s16 = s8 * s8, s32 = s16 * s16;
    gloss = gloss + vec(1, .98f, .92f) * ((s8 * s4 * s2 * .07f + s32 * s32 * s16 * s8 * s2 * .30f * job.gloss) * sh);
    r = r + vec(.09f, .025f, .02f) * c * (smooth(0, .35f, dl + .25f) * (1.f - smooth(.35f, .75f, dl + .25f)));
    if (job.layer == 99) {
        gloss = gloss * 1.5f + vec(1, .98f, .96f) * (smooth(.35f, 1, dl) * sh * ao * .30f);
        F most = clamp(max_(gloss.x, max_(gloss.y, gloss.z)), F(1e-4f), F(1.f));
        colour = gloss * alpha, alpha = most * alpha;
        return;
    }
    r = r + gloss;
    if (pale) {  // bright places come nearer to white, without touching it
        auto bend = [](F v) {
            F x = max_(v - .8f, F(0.f));
            return min_(v, F(.8f)) + x / (1.f + x * 1.1f);
        };
        r = {bend(r.x), bend(r.y), bend(r.z)};
    }
    colour = V{clamp(r.x, F(0.f), F(1.f)), clamp(r.y, F(0.f), F(1.f)), clamp(r.z, F(0.f), F(1.f))} * alpha;
}

int main() {
    while (fread(&job, sizeof job, 1, stdin) == 1) {
        u.resize(job.rows);
        if (fread(u.data(), sizeof(Row), u.size(), stdin) != u.size())
            return 1;
        const int W = (job.w * job.ss + 3) / 4 * 4, H = (job.h * job.ss + 1) / 2 * 2, ss = job.ss;
        std::vector<float> big(size_t(W) * H * 4);
        std::atomic<int> next = 0;
        std::vector<std::thread> crew;
        for (int t = 0; t < int(std::max(1u, std::thread::hardware_concurrency())); t++)
            crew.emplace_back([&] {
                for (int y; (y = next++ * 2) < H;)
                    for (int x = 0; x < W; x += 4) {
                        F sx, sy, a;
                        V c;
                        for (int i = 0; i < 8; i++) {
                            sx[i] = (x + i % 4 + .5f - job.w * ss * .5f) / (job.px * ss) + job.midX;
                            sy[i] = (job.h * ss * .5f - y - i / 4 - .5f) / (job.px * ss) + job.midY;
                        }
                        ray(sx, sy, c, a);
                        for (int i = 0; i < 8; i++) {
                            float* o = &big[(size_t(y + i / 4) * W + x + i % 4) * 4];
                            o[0] = c.x[i], o[1] = c.y[i], o[2] = c.z[i], o[3] = a[i];
                        }
                    }
            });
        for (auto& t : crew)
            t.join();
        std::vector<uint8_t> out(size_t(job.w) * job.h * 4);
        for (int y = 0; y < job.h; y++)
            for (int x = 0; x < job.w; x++) {
                float s[4] = {};
                for (int i = 0; i < ss * ss; i++)
                    for (int k = 0; k < 4; k++)
                        s[k] += big[(size_t(y * ss + i / ss) * W + x * ss + i % ss) * 4 + k];
                uint8_t* o = &out[(size_t(y) * job.w + x) * 4];
                for (int k = 0; k < 3; k++)
                    o[k] = uint8_t(s[3] > 0 ? std::min(255.f, s[k] / s[3] * 255 + .5f) : 0);
                o[3] = uint8_t(s[3] / (ss * ss) * 255 + .5f);
            }
        fwrite(out.data(), 1, out.size(), stdout);
        fflush(stdout);
    }
}
