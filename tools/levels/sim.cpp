// sim: plays the level files with a simple bot and reports how many balls it needs.
//   build:  g++ -O3 -march=native -std=c++17 -pthread -o sim sim.cpp
//   use:    ./sim [-g games] [-v] [-a] [-p] [-r seed] [-k look-ahead] [-n noise] [-s slips] file.txt ...
//   -v shows one game, -a the cells that the first shot can reach, -p every game's number of balls
// Output, one line a level: id mode games won-without-limit, then the number of launcher balls that let the
// bot win in 5, 10, ... 95 % of its games, and "at" the share won with the balls that the file holds.
// The rules are the core ones: hexagonal cells, colour groups, support from the top, launcher colours drawn by
// weight, colour energy with its four skills, the special balls and elements as far as they decide a win,
// the five modes. No boosters, no win streak, no bought balls.
#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <map>
#include <memory>
#include <sstream>
#include <string>
#include <thread>
#include <vector>
using namespace std;

// ---------------------------------------------------------------- reading level files
struct Json {
    enum T { Nul, Num, Str, Arr, Obj } t = Nul;
    double n = 0;
    string s;
    vector<Json> a;
    vector<pair<string, Json>> o;
    const Json& operator[](const char* k) const {
        static Json none;
        for (auto& p : o)
            if (p.first == k) return p.second;
        return none;
    }
    int i() const { return (int)n; }
    vector<int> ints() const {
        vector<int> r;
        for (auto& x : a) r.push_back(x.i());
        return r;
    }
};
struct Parser {
    const char* p;
    void ws() {
        while (*p && isspace((unsigned char)*p)) p++;
    }
    Json val() {
        ws();
        Json j;
        if (*p == '{') {
            j.t = Json::Obj;
            p++;
            ws();
            while (*p && *p != '}') {
                ws();
                string k = str();
                ws();
                p++;
                j.o.push_back({k, val()});
                ws();
                if (*p == ',') p++;
                ws();
            }
            p++;
        } else if (*p == '[') {
            j.t = Json::Arr;
            p++;
            ws();
            while (*p && *p != ']') {
                j.a.push_back(val());
                ws();
                if (*p == ',') p++;
                ws();
            }
            p++;
        } else if (*p == '"') {
            j.t = Json::Str;
            j.s = str();
        } else {
            j.t = Json::Num;
            char* e;
            j.n = strtod(p, &e);
            if (e == p) {
                fprintf(stderr, "bad json near %.20s\n", p);
                exit(1);
            }
            p = e;
        }
        return j;
    }
    string str() {
        string r;
        p++;
        while (*p && *p != '"') {
            if (*p == '\\') p++;
            r += *p++;
        }
        p++;
        return r;
    }
};

// ---------------------------------------------------------------- kinds
enum Kind : uint8_t {
    None,
    Plain,
    StartRandom,
    Stone,
    Balloon,
    Fire,
    Snow,
    Cat,
    IceE,
    Wood,
    FogE,
    RoundRandom,
    Cloud,
    Wolf,
    Fairy,
    Turn,
    Infect,
    Flower,
    OneLock,
    LineLock,
    Lock60,
    Lock120,
    EndFet,
    LineFet,
    Switch,
    Rocket,
    Winnower,
    Plate,
    Two,
    Wish,
    AddSub,
    Rebound,
    Nebula,
    Boss,
    Dye,
    Mirror,
    Variant,
    Firefly,
    Aircraft,
    Helmet,
    Hole,
    Gift,
    Fist,
    Bomb,
    Super,
    Clock,
    Button
};
struct Conf {
    int kind = 0, col = 0, par = 0, layer = 0;
};
static map<int, Conf> REG;
static int LOOK = 2;          // candidates that the bot looks one shot further for
static double SLIP = .12;     // share of shots that go anywhere
static const int ADD = 3;     // balls that an add ball gives
static const int ENERGY = 8;  // colour energy of a ball; 160 fills a skill
static void registry() {
    auto put = [](int id, int k, int c = 0, int p = 0, int l = 0) { REG[id] = {k, c, p, l}; };
    for (int c = 1; c <= 4; c++) {
        put(c, Plain, c);
        put(5 + c, Cat, c);
        put(15 + c, RoundRandom, c);
        put(28 + c, Fairy, c);
        put(50 + c, AddSub, c, ADD);
        put(54 + c, AddSub, c, 0);
        put(73 + c, Firefly, c, 0);
        put(77 + c, Firefly, c, 1);
    }
    put(5, StartRandom);
    put(10, Balloon);
    put(11, Stone);
    put(13, Wood);
    put(14, Wood);
    put(15, Wood);
    put(20, Cloud);
    put(21, Wolf);
    put(22, Snow);
    put(23, Fire);
    put(24, Winnower);
    put(25, Turn, 0, 1);
    put(26, Turn, 0, 0);
    put(27, Infect);
    put(28, Flower);
    for (int d = 0; d < 4; d++) put(33 + d, Rocket, 0, d);
    put(37, Plate);
    int id = 38;
    for (int a = 1; a <= 4; a++)
        for (int b = 1; b <= 4; b++)
            if (a != b) put(id++, Two, a, b);
    put(50, Wish);
    for (int d = 0; d < 3; d++) put(59 + d, Rebound, 0, d);
    put(63, Nebula);
    put(64, Mirror);
    put(68, Dye);
    put(71, Clock);
    put(72, Hole);
    put(73, Variant);
    put(83, Gift);
    for (int e = 1; e <= 3; e++) put(83 + e, Fist, 0, e);
    put(87, Bomb);
    put(88, Super);
    put(1001, IceE, 0, 0, 1);
    put(1002, FogE, 0, 0, 1);
    put(1003, Switch, 0, 1, 4);
    put(1004, Switch, 0, 0, 4);
    for (int r = 0; r < 6; r++) {
        put(1005 + r, OneLock, 0, r, 3);
        put(1014 + r, Lock60, 0, r, 3);
        put(1020 + r, Lock120, 0, r, 3);
        put(1029 + r, EndFet, 0, r, 3);
    }
    for (int r = 0; r < 3; r++) {
        put(1011 + r, LineLock, 0, r, 3);
        put(1026 + r, LineFet, 0, r, 3);
    }
    put(1035, Aircraft, 0, 0, 5);
    put(1036, Helmet, 0, 0, 4);
    for (int l = 1; l <= 4; l++) put(1036 + l, Button, 0, l, 6);
}

struct Ball {
    uint8_t k = 0, c = 0, v = 0;
    int8_t p = 0;
    uint8_t shell = 0 /*1 ice 2 fog*/, gift = 0, bond = 0 /*1 link 2 end 10+ lock*/,
            cover = 0 /*1 closed 2 open switch 3 helmet*/, fly = 0, btn = 0, st = 0, fl = 0;
};
// fl: 1 fired, 2 gift due, 4 button hit this round, 8 button goes, 16 helmet due, 32 standby
struct Rng {
    uint64_t s;
    Rng(uint64_t x) : s(x * 0x9E3779B97F4A7C15ull + 1234567) {
        next();
        next();
    }
    uint32_t next() {
        s ^= s << 13;
        s ^= s >> 7;
        s ^= s << 17;
        return (uint32_t)(s >> 32);
    }
    int in(int n) { return n > 0 ? (int)(next() % (uint32_t)n) : 0; }
    double f() { return next() / 4294967296.0; }
    double gauss() { return sqrt(-2 * log(f() + 1e-12)) * cos(6.283185307 * f()); }
};

static const int MAXN = 1050;
struct Level {
    int id = 0, mode = 0, hard = 0, skills = 15, hp = 5, C = 11;
    vector<int> balls, bossBalls, cols;
    vector<vector<int>> rotCols;
    vector<pair<int, vector<int>>> cells;
    vector<int> aimKinds;
    vector<pair<vector<int>, vector<int>>> pools;
    map<int, int> link;
    vector<vector<int>> links;
    vector<int> guide;
};

// ---------------------------------------------------------------- geometry
struct Geo {
    int C;
    vector<array<int, 6>> nb;
    vector<int> row, col;
    vector<float> x, y;
    int idx(int r, int c) const {
        if (r < 0 || c < 0 || c >= C - (r & 1)) return -1;
        return (r / 2) * (2 * C - 1) + (r & 1 ? C : 0) + c;
    }
    int step(int i, int d) const { return i < 0 ? -1 : nb[i][d]; }
    Geo(int c) : C(c) {
        int n = MAXN;
        nb.resize(n);
        row.resize(n);
        col.resize(n);
        x.resize(n);
        y.resize(n);
        for (int i = 0; i < n; i++) {
            int pr = i / (2 * C - 1), re = i - pr * (2 * C - 1);
            row[i] = 2 * pr + (re >= C);
            col[i] = re - (re >= C ? C : 0);
            x[i] = -0.98f * (C / 2) + 0.98f * col[i] + (row[i] & 1 ? .49f : 0);
            y[i] = -0.84868f * row[i];
        }
        for (int i = 0; i < n; i++) {
            int r = row[i], k = col[i], o = r & 1;
            int q[6][2] = {{r, k + 1}, {r - 1, k + o},     {r - 1, k - 1 + o},
                           {r, k - 1}, {r + 1, k - 1 + o}, {r + 1, k + o}};
            for (int d = 0; d < 6; d++) {
                int j = idx(q[d][0], q[d][1]);
                nb[i][d] = j >= 0 && j < n ? j : -1;
            }
        }
    }
};
static Geo *G11, *G17;

// ---------------------------------------------------------------- one game
struct State {
    Ball b[MAXN];
    int n = 0;  // cells in use: 0..n-1
    int cats = 0, saved = 0;
    bool won = false;
    int move = 0, maxRow = 0, least = 7;  // climbing
    int boss = -1, hp = 0, cd = 0;
    bool hurt = false;
    int harm[7];
    uint8_t harmOn[7];
    int phase = 0, phases = 0;
    float ang = 0;  // flowers
    int extra = 0;
    int en[5] = {0, 0, 0, 0, 0};
    int gone = 0;
};

struct Game {
    const Level& L;
    const Geo& G;
    Rng rng;
    State s;
    int w[5] = {0, 0, 0, 0, 0};
    bool onb[5] = {0, 0, 0, 0, 0};
    vector<int> queue;
    vector<int> baby;
    int shots = 0, added = 0;
    // scratch of one shot
    vector<int> wiped;
    vector<Ball> wipedB;
    struct Fly {
        int skill, target;
    };
    vector<Fly> fairies;
    vector<pair<int, int>> unlock, dye;
    vector<int> variant;
    vector<int> fired;
    int landed = -1;
    Game(const Level& l, uint64_t seed) : L(l), G(l.mode == 4 ? *G17 : *G11), rng(seed) {}

    Ball make(const vector<int>& ids, int cell) {
        Ball b;
        Conf c = REG[ids[0]];
        if (c.kind == Gift) {
            int id = 0;
            const vector<int>* pool = nullptr;
            for (auto& p : L.pools)
                if (find(p.second.begin(), p.second.end(), cell) != p.second.end()) pool = &p.first;
            if (!pool && !L.pools.empty()) pool = &L.pools[0].first;
            static const vector<int> all{22, 23, 24, 33, 34, 35, 36, 50, 63, 68, 73, 84, 85, 86, 88};
            if (!pool || pool->empty()) pool = &all;
            id = (*pool)[rng.in(pool->size())];
            c = REG[id];
            b.gift = 1;
        }
        if (c.kind == 0 || c.kind == StartRandom) {
            b.k = Plain;
            auto cs =
                L.mode == 4 && !L.rotCols.empty() ? L.rotCols[min<size_t>(s.phase, L.rotCols.size() - 1)] : L.cols;
            b.c = cs.empty() ? 1 + rng.in(4) : cs[rng.in(cs.size())];
        } else {
            b.k = c.kind;
            b.c = c.col;
            b.p = c.par;
            if (c.kind == Two) b.v = c.par;
            if (c.kind == Clock) b.st = 5;
            if (c.kind == Fist) b.st = c.par;
            if (c.kind == Firefly) b.st = c.par > 0;
        }
        for (size_t i = 1; i < ids.size(); i++) mount(b, ids[i]);
        return b;
    }
    void mount(Ball& b, int id) {
        Conf c = REG[id];
        switch (c.kind) {
            case IceE:
                if (!b.shell) b.shell = 1;
                break;
            case FogE:
                if (!b.shell) b.shell = 2;
                break;
            case Switch:
                if (!b.cover) b.cover = c.par ? 2 : 1;
                break;
            case Helmet:
                if (!b.cover) b.cover = 3;
                break;
            case LineFet:
                if (!b.bond) b.bond = 1;
                break;
            case EndFet:
                if (!b.bond) b.bond = 2;
                break;
            case OneLock:
            case LineLock:
            case Lock60:
            case Lock120:
                if (!b.bond) b.bond = 10 + (c.kind - OneLock) * 6 + c.par;
                break;
            case Aircraft:
                b.fly = 1;
                break;
            case Button:
                if (!b.btn) b.btn = c.par;
                break;
        }
    }

    bool has(int i) const { return i >= 0 && i < s.n && s.b[i].k; }
    int deepest() const {
        for (int i = s.n - 1; i >= 0; i--)
            if (s.b[i].k) return i;
        return -1;
    }
    int deepRow() const {
        int i = deepest();
        return i < 0 ? 0 : G.row[i];
    }
    int topShown() const { return max(0, deepRow() - 10); }
    static bool ghost(const Ball& b) { return b.k == Firefly && b.st; }
    static bool fettered(const Ball& b) { return b.bond == 1 || b.bond == 2; }

    // ---- start
    void load(int phase) {
        memset(s.b, 0, sizeof s.b);
        if (L.mode != 4) {
            for (auto& c : L.cells)
                if (!c.second.empty() && c.second[0] != 9999) {
                    s.b[c.first] = make(c.second, c.first);
                    s.n = max(s.n, c.first + 1);
                }
            s.n = min(MAXN, s.n + 21 * 6);
            return;
        }
        vector<int> fl;
        for (auto& c : L.cells)
            if (c.second[0] == 28) fl.push_back(c.first);
        s.phases = fl.size();
        int f = 0;
        for (auto& c : L.cells) {
            if (f < (int)fl.size() && c.first >= fl[f] + 68) f++;
            if (f >= (int)fl.size()) break;
            if (f != phase) continue;
            int r = 8 + G11->row[c.first] - G11->row[fl[f]], k = 8 + G11->col[c.first] - G11->col[fl[f]],
                i = G.idx(r, k);
            if (i >= 0 && r < 17) s.b[i] = make(c.second, c.first);
        }
        s.n = G.idx(16, 16) + 1;
        s.ang = 0;
    }
    void start() {
        s = State();
        load(0);
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k == Cat) s.cats++;
        if (L.mode == 2) {
            s.least = 7;
            int R = deepRow();
            s.move = G.idx(R + 1, 4);
            s.maxRow = R + 7;
            climb();
        }
        if (L.mode == 3) {
            s.hp = L.hp ? L.hp : 5;
            bossPick();
            ring(true);
        }
        weights();
        queue = L.balls;
        reverse(queue.begin(), queue.end());
        baby.clear();
        for (int k = 0; k < 2 && !queue.empty(); k++) {
            int c = draw();
            if (!visible(c)) c = visColor();
            baby.push_back(c);
        }
        mirrors();
    }
    // ---- colours of the launcher
    void census(bool* on) const {
        for (int c = 0; c < 5; c++) on[c] = false;
        for (int i = 0; i < s.n; i++) {
            const Ball& b = s.b[i];
            if (!b.k || b.k == RoundRandom || b.k == Mirror) continue;
            on[b.c] = true;
            if (b.k == Two && b.v) on[b.v] = true;
        }
        on[0] = false;
    }
    void weights() {
        census(onb);
        for (int c = 1; c < 5; c++) w[c] = onb[c] ? 1000 : 0;
    }
    void shift(int col, int num) {
        int n = 0;
        for (int c = 1; c < 5; c++) n += onb[c];
        if (n < 2) return;
        if (num < 0 && w[col] + num <= 100) num = -w[col];
        w[col] += num;
        int q = num / (n - 1), m = num % (n - 1), def = 0;
        vector<int> pos;
        for (int c = 1; c < 5; c++)
            if (onb[c] && c != col) {
                w[c] -= m + q;
                m = 0;
                if (w[c] > 0)
                    pos.push_back(c);
                else if (w[c] < 0) {
                    def -= w[c];
                    w[c] = 0;
                }
            }
        if (def < 1) return;
        if (pos.size() == 1)
            w[pos[0]] -= def;
        else if (pos.size() > 1) {
            int q2 = def / ((int)pos.size() - 1), m2 = def % ((int)pos.size() - 1);
            for (int c : pos) {
                w[c] -= q2 + m2;
                m2 = 0;
            }
        }
    }
    int draw() {
        int id = queue.back();
        queue.pop_back();
        int c = REG[id].col;
        if (c && onb[c]) return c;
        int n = 0, last = 0, tot = 0;
        for (int k = 1; k < 5; k++)
            if (onb[k]) {
                n++;
                last = k;
                tot += w[k];
            }
        if (!n) return 1 + rng.in(4);
        if (n == 1) return last;
        int x = rng.in(max(tot, 0)), run = 0, pick = last;
        for (int k = 1; k < 5; k++)
            if (onb[k]) {
                run += w[k];
                if (run > x) {
                    pick = k;
                    break;
                }
            }
        shift(pick, -max((int)(w[pick] * .6f), 600));
        return pick;
    }
    unsigned visSet() const {
        unsigned m = 0;
        int t = topShown();
        for (int i = 0; i < s.n; i++) {
            const Ball& b = s.b[i];
            if (b.k && b.k != Mirror && G.row[i] >= t) {
                m |= 1u << b.c;
                if (b.v) m |= 1u << b.v;
            }
        }
        return m & 30;
    }
    bool visible(int c) const {
        unsigned m = visSet();
        return !m || (m >> c & 1);
    }
    int visColor() {
        unsigned m = visSet();
        vector<int> v;
        for (int c = 1; c < 5; c++)
            if (m >> c & 1) v.push_back(c);
        return v.empty() ? 1 + rng.in(4) : v[rng.in(v.size())];
    }
    void mirrors() {
        if (baby.empty()) return;
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k == Mirror) s.b[i].c = baby[0];
    }

    // ---- hits
    void remove(int i, bool energy) {
        Ball& b = s.b[i];
        if (energy && b.c) s.en[b.c] = min(160, s.en[b.c] + ENERGY);
        s.gone++;
        wiped.push_back(i);
        wipedB.push_back(b);
        if (b.k == Cat) s.saved++;
        if (b.k == AddSub) s.extra += b.p;
        if (b.k == Clock) s.extra += b.st;
        b = Ball();
    }
    void button(Ball& b, int i) {
        if (b.fl & 4) return;
        b.fl |= 4;
        if (b.btn > 1) {
            b.btn--;
            return;
        }
        b.fl |= 8;
        auto it = L.link.find(i);
        if (it != L.link.end())
            for (int j : L.links[it->second])
                if (has(j) && s.b[j].btn) s.b[j].fl |= 8;
    }
    int elim(int i) {
        Ball& b = s.b[i];
        if (b.btn) {
            button(b, i);
            return -1;
        }
        if (fettered(b)) return -1;
        if (b.bond >= 10) {
            unlock.push_back({i, b.bond - 10});
            b.bond = 0;
        }
        if (b.gift) {
            b.fl |= 2;
            return -1;
        }
        if (b.shell == 1) {
            b.shell = 0;
            return 1001;
        }
        b.shell = 0;
        if (b.k == Turn || b.k == Rebound || b.k == Flower || ghost(b)) return -1;
        return 0;
    }
    static bool crashKind(int k) {
        return k == Fire || k == Snow || k == Winnower || k == Bomb || k == Rocket || k == Fist || k == Super ||
               k == Wish || k == Nebula || k == Dye || k == Variant || k == Clock;
    }
    static bool skillKind(int k) { return (crashKind(k) && k != Clock) || k == Fairy || k == Hole; }
    int line(int i, int d, int n) const {
        while (n-- && i >= 0) i = G.nb[i][d];
        return i;
    }
    void spiral(int i, int rad, vector<int>& o) const {  // by distance: cheap enough
        int r0 = G.row[i];
        int q0 = G.col[i] - (r0 >> 1);
        for (int r = max(0, r0 - rad); r <= r0 + rad; r++)
            for (int k = 0; k < G.C; k++) {
                int j = G.idx(r, k);
                if (j < 0 || j >= s.n) continue;
                int q = k - (r >> 1), dq = q - q0, dr = r - r0, d = max({abs(dq), abs(dr), abs(dq + dr)});
                if (d <= rad) o.push_back(j);
            }
    }
    void upBand(int i, int n, vector<int>& o) const {
        int c = i;
        for (int k = 0; k < n && c >= 0; k++) {
            if (k % 2 == 0)
                o.push_back(c);
            else {
                int a = G.nb[c][1], b = G.nb[c][2];
                if (a >= 0) o.push_back(a);
                if (b >= 0) o.push_back(b);
                int up = a >= 0 ? G.nb[a][2] : b >= 0 ? G.nb[b][1] : -1;
                c = up;
            }
        }
    }
    void rows(int i, int from, int to, vector<int>& o) const {
        for (int r = G.row[i] + from; r <= G.row[i] + to; r++)
            for (int k = 0; k < G.C; k++) {
                int j = G.idx(r, k);
                if (j >= 0 && j < s.n) o.push_back(j);
            }
    }
    // wipe a list of cells as a skill shape; balls with a skill of their own fire afterwards
    void shape(const vector<int>& cs, bool energy) {
        vector<pair<int, Ball>> later;
        for (int j : cs)
            if (has(j)) {
                Ball old = s.b[j];
                if (elim(j) == 0) {
                    remove(j, energy);
                    if (skillKind(old.k)) later.push_back({j, old});
                }
            }
        for (auto& p : later) fire(p.first, p.second);
    }
    void fire(int i, Ball b) {
        vector<int> o;
        switch (b.k) {
            case Fire:
                spiral(i, 2, o);
                shape(o, false);
                break;
            case Hole:
                if (b.st > 1) {
                    spiral(i, 2, o);
                    shape(o, false);
                }
                break;
            case Snow:
                rows(i, 0, 0, o);
                shape(o, false);
                break;
            case Winnower:
                upBand(i, 8, o);
                shape(o, false);
                break;
            case Bomb:
                spiral(i, 1, o);
                shape(o, false);
                break;
            case Rocket: {
                int c = i;
                for (int n = 0; n < 11 && c >= 0; n++) {
                    o.push_back(c);
                    c = G.nb[c][b.p];
                }
                shape(o, true);
            } break;
            case Fist:
                upBand(i, 2 + b.st, o);
                shape(o, false);
                break;
            case Fairy:
                fairies.push_back({1, -1});
                break;
            case Super:
                for (int k = 0; k < 3; k++) fairies.push_back({1, -1});
                break;
            case Wish:
                for (int k = 0; k < 4; k++) fairies.push_back({2, -1});
                break;
            case Nebula:
                for (int d = 0; d < 6; d++) {
                    int j = G.nb[i][d];
                    if (has(j) && aim(s.b[j]) >= 0) fairies.push_back({1, j});
                }
                break;
            case Dye: {
                bool on[5];
                census(on);
                vector<int> v;
                for (int c = 1; c < 5; c++)
                    if (on[c]) v.push_back(c);
                dye.push_back({i, v.empty() ? 1 : v[rng.in(v.size())]});
            } break;
            case Variant:
                variant.push_back(i);
                break;
        }
    }
    static int aim(const Ball& b) {
        if (fettered(b)) return -1;
        if (b.btn && (b.fl & 8)) return -1;
        if (b.cover == 1 || b.cover == 3) return 1;
        if (b.k == Flower || b.k == Turn || b.k == Rebound || ghost(b)) return -1;
        if (b.k == Stone || b.k == Wolf) return 1;
        return 0;
    }
    static bool joins(const Ball& b) {
        return !b.btn && !fettered(b) && !b.gift && b.cover != 1 && (b.cover != 3 || (b.fl & 16));
    }
    static bool matches(const Ball& b, int c) {
        if (!b.k || !joins(b)) return false;
        switch (b.k) {
            case Plain:
            case Cat:
            case Fairy:
            case RoundRandom:
            case Infect:
            case Mirror:
            case AddSub:
            case Two:
            case Firefly:
                break;
            default:
                return false;
        }
        if (ghost(b)) return false;
        return b.c && (b.c == c || b.v == c);
    }
    void group(int i, int c, vector<int>& g) const {
        static thread_local vector<uint32_t> seen(MAXN, 0);
        static thread_local uint32_t tick = 0;
        tick++;
        g.clear();
        g.push_back(i);
        seen[i] = tick;
        for (size_t k = 0; k < g.size(); k++)
            for (int d = 0; d < 6; d++) {
                int j = G.nb[g[k]][d];
                if (j < 0 || j >= s.n || seen[j] == tick || !matches(s.b[j], c)) continue;
                seen[j] = tick;
                g.push_back(j);
            }
    }
    void take(const vector<int>& g, int c) {
        vector<pair<int, Ball>> later;
        for (int j : g)
            if (has(j)) {
                Ball old = s.b[j];
                if (old.k == Two && old.v) {
                    int e = elim(j);
                    if (e) continue;
                    Ball& b = s.b[j];
                    if (c == b.c) b.c = b.v;
                    b.v = 0;
                    continue;
                }
                if (elim(j) == 0) {
                    remove(j, true);
                    if (skillKind(old.k)) later.push_back({j, old});
                }
            }
        for (auto& p : later) fire(p.first, p.second);
    }
    void crash() {
        int t = landed;
        for (int d = 0; d < 6; d++) {
            int j = G.nb[t][d];
            if (!has(j)) continue;
            Ball& b = s.b[j];
            if (b.btn) {
                button(b, j);
                continue;
            }
            if (b.cover == 1) continue;
            if (b.cover == 3) b.cover = 0;
            if (fettered(b)) continue;
            if (b.gift) {
                b.fl |= 2;
                continue;
            }
            if (b.shell == 2) b.shell = 0;
            if (b.k == Cloud || b.k == Plate) {
                if (elim(j) == 0) remove(j, true);
            } else if (b.k == Wolf) {
                if (has(t) && elim(t) == 0) remove(t, true);
            } else if (crashKind(b.k))
                fired.push_back(j);
        }
        for (int j : fired)
            if (has(j) && crashKind(s.b[j].k)) {
                Ball old = s.b[j];
                if (elim(j) == 0) {
                    remove(j, false);
                    if (old.k != Clock) fire(j, old);
                }
            }
        fired.clear();
    }
    void around() {
        for (size_t k = 0; k < wiped.size(); k++) {
            int i = wiped[k], c = wipedB[k].c;
            for (int d = 0; d < 6; d++) {
                int j = G.nb[i][d];
                if (!has(j)) continue;
                Ball& b = s.b[j];
                if (b.fl & 64) continue;
                if (b.btn) {
                    button(b, j);
                    b.fl |= 64;
                    continue;
                }
                if (b.cover == 1 || b.cover == 3) {
                    b.fl |= 64;
                    continue;
                }
                if (b.gift) {
                    b.fl |= 2;
                }
                if (b.shell == 2) b.shell = 0;
                if (b.k == Infect && !b.c && c) {
                    b.c = c;
                    b.fl |= 64;
                }
            }
        }
        for (int i = 0; i < s.n; i++) s.b[i].fl &= ~64;
        wiped.clear();
        wipedB.clear();
        for (auto& u : unlock) {
            int t = u.second / 6, r = u.second % 6;
            static const int dirs[4][2] = {{3, -1}, {0, 3}, {2, 3}, {3, 1}};
            for (int q = 0; q < 2; q++) {
                int d = dirs[t][q];
                if (d < 0) continue;
                d = (d + r) % 6;
                int c = G.nb[u.first][d];
                while (has(c) && fettered(s.b[c])) {
                    bool end = s.b[c].bond == 2;
                    s.b[c].bond = 0;
                    if (end) break;
                    c = G.nb[c][d];
                }
            }
        }
        unlock.clear();
    }
    void drop() {
        static thread_local vector<int> st;
        static thread_local vector<uint8_t> ok(MAXN);
        fill(ok.begin(), ok.begin() + s.n, 0);
        st.clear();
        int C = G.C;
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k && (i < C || s.b[i].k == Cloud || s.b[i].k == Flower)) {
                ok[i] = 1;
                st.push_back(i);
            }
        while (!st.empty()) {
            int i = st.back();
            st.pop_back();
            for (int d = 0; d < 6; d++) {
                int j = G.nb[i][d];
                if (j >= 0 && j < s.n && s.b[j].k && !ok[j]) {
                    ok[j] = 1;
                    st.push_back(j);
                }
            }
        }
        vector<Ball> air;
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k && !ok[i]) {
                if (s.b[i].fly) {
                    air.push_back(s.b[i]);
                    s.b[i] = Ball();
                } else
                    fall(i);
            }
        for (auto& b : air) standby.push_back(b);
    }
    vector<Ball> standby;
    void fall(int i) {
        Ball& b = s.b[i];
        if (b.c) s.en[b.c] = min(160, s.en[b.c] + ENERGY);
        s.gone++;
        if (b.k == Cat) s.saved++;
        b = Ball();
    }
    void landAir() {
        for (auto& b : standby) {
            vector<int> same, any;
            int t = topShown();
            int lim = L.mode == 2 ? s.maxRow : 999;
            for (int i = 0; i < s.n; i++)
                if (!s.b[i].k && i != (L.mode == 2 ? s.move : -1) && G.row[i] >= t && G.row[i] < lim &&
                    G.row[i] <= max(9, deepRow())) {
                    bool a = false, m = false;
                    for (int d = 0; d < 6; d++) {
                        int j = G.nb[i][d];
                        if (has(j)) {
                            a = true;
                            if (b.c && s.b[j].c == b.c) m = true;
                        }
                    }
                    if (m) same.push_back(i);
                    if (a) any.push_back(i);
                }
            auto& v = same.empty() ? any : same;
            if (v.empty()) {
                if (b.k == Cat) s.saved++;
                continue;
            }
            s.b[v[rng.in(v.size())]] = b;
        }
        standby.clear();
    }
    bool goodTarget(int i) const { return has(i); }
    void fairyRounds() {
        for (int guard = 0; guard < 12 && !fairies.empty(); guard++) {
            auto fs = fairies;
            fairies.clear();
            vector<int> a, b2, pref;
            int t = topShown();
            for (int i = 0; i < s.n; i++)
                if (s.b[i].k && G.row[i] >= t) {
                    int m = aim(s.b[i]);
                    if (m == 0)
                        a.push_back(i);
                    else if (m == 1)
                        b2.push_back(i);
                }
            for (auto& f : fs) {
                int q = f.target;
                if (q < 0) {
                    vector<int>* v = !a.empty() ? &a : &b2;
                    if (!L.aimKinds.empty() && f.skill == 1) {
                        map<int, vector<int>> by;
                        for (int i : a)
                            if (has(i)) by[s.b[i].k].push_back(i);
                        vector<int> opt;
                        for (int k : L.aimKinds)
                            if (k && by.count(k)) opt.push_back(k);
                        if (!opt.empty()) {
                            pref = by[opt[rng.in(opt.size())]];
                            v = &pref;
                        }
                    }
                    if (v->empty()) continue;
                    int k = rng.in(v->size());
                    q = (*v)[k];
                    (*v)[k] = v->back();
                    v->pop_back();
                }
                if (!has(q)) continue;
                if (f.skill == 1) {
                    vector<int> g;
                    if (matches(s.b[q], s.b[q].c)) {
                        group(q, s.b[q].c, g);
                        take(g, s.b[q].c);
                    } else
                        shape({q}, true);
                } else
                    shape({q}, f.skill == 2);
            }
            around();
            drop();
        }
        fairies.clear();
    }
    // ---- a shot: cell t, colour c, skill 0 or 1 2 4 8
    void shot(int t, int c, int skill) {
        wiped.clear();
        wipedB.clear();
        fairies.clear();
        unlock.clear();
        dye.clear();
        variant.clear();
        fired.clear();
        standby.clear();
        landed = t;
        s.hurt = false;
        if (t >= 0) {
            if (t >= s.n) s.n = min(MAXN, t + 1);
            if (!skill) {
                int best = -1;
                for (int d = 0; d < 6; d++) {
                    int j = G.nb[t][d];
                    if (has(j) && s.b[j].k == Hole && !fettered(s.b[j]) && s.b[j].cover != 1 && !s.b[j].gift) {
                        if (s.b[j].st) {
                            best = j;
                            break;
                        }
                        if (best < 0) best = j;
                    }
                }
                if (best >= 0) {
                    if (++s.b[best].st >= 2) {
                        Ball old = s.b[best];
                        remove(best, false);
                        fire(best, old);
                        around();
                    }
                    drop();
                    fairyRounds();
                    finish();
                    return;
                }
            }
            Ball keep;
            bool g = false;
            if (s.b[t].k == Firefly) {
                keep = s.b[t];
                g = true;
            }
            Ball nb;
            nb.k = Plain;
            nb.c = c;
            s.b[t] = nb;
            for (int d = 0; d < 6; d++) {
                int j = G.nb[t][d];
                if (has(j) && s.b[j].cover == 3) s.b[j].fl |= 16;
            }
            vector<int> o;
            if (skill == 1) {
                spiral(t, 2, o);
                shape(o, false);
            } else if (skill == 2) {
                upBand(t, 8, o);
                shape(o, false);
            } else if (skill == 4) {
                rows(t, 0, 0, o);
                shape(o, false);
            } else if (skill == 8) {
                spiral(t, 1, o);
                shape(o, false);
                fairies.push_back({3, -1});
                fairies.push_back({3, -1});
            } else {
                group(t, c, o);
                if (o.size() >= 3) take(o, c);
            }
            crash();
            around();
            if (g) {
                s.b[t] = keep;
                s.b[t].shell = 0;
            }
            for (int i = 0; i < s.n; i++) s.b[i].fl &= ~16;
        }
        drop();
        fairyRounds();
        finish();
    }
    void finish() {  // what the balls do by themselves, then the mode's rule
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k) {
                Ball& b = s.b[i];
                if (b.fl & 2) b.gift = 0;
                if (b.fl & 8) b.btn = 0;
                b.fl = 0;
            }
        bool again = false;
        for (int v : variant) {
            vector<int> o;
            spiral(v, 2, o);
            for (int j : o)
                if (has(j)) {
                    Ball& b = s.b[j];
                    bool f = fettered(b);
                    if (b.bond >= 10) {
                        unlock.push_back({j, b.bond - 10});
                        b.bond = 0;
                    }
                    b.shell = b.gift = b.cover = b.fly = 0;
                    if (b.btn < 2) b.btn = 0;
                    if (f || b.k == Plain || b.k == Fairy || b.k == Cat || b.k == Flower) continue;
                    int c = b.c ? b.c : visColor();
                    uint8_t bond = b.bond;
                    b = Ball();
                    b.k = Plain;
                    b.c = c;
                    b.bond = bond;
                    again = true;
                }
        }
        variant.clear();
        wiped.clear();
        wipedB.clear();
        around();
        for (auto& d : dye) {
            vector<int> o;
            spiral(d.first, 2, o);
            for (int j : o)
                if (has(j)) {
                    Ball& b = s.b[j];
                    if (fettered(b) || b.cover == 1 || b.gift || !b.c || b.k == RoundRandom || b.k == Mirror ||
                        ghost(b))
                        continue;
                    b.c = d.second;
                    b.v = 0;
                }
        }
        dye.clear();
        vector<int> turn;
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k == Turn) turn.push_back(i);
        for (int i : turn) {
            int rot = s.b[i].p ? 1 : 5;
            Ball old[6];
            int at[6];
            for (int d = 0; d < 6; d++) {
                at[d] = G.nb[i][d];
                old[d] = has(at[d]) ? s.b[at[d]] : Ball();
            }
            bool edge = false;
            for (int d = 0; d < 6; d++)
                if (at[d] < 0) edge = true;
            if (edge) continue;
            for (int d = 0; d < 6; d++) s.b[at[(d + rot) % 6]] = old[d];
            again = true;
            for (int d = 0; d < 6; d++) s.n = max(s.n, at[d] + 1);
        }
        for (int i = 0; i < s.n; i++) {
            Ball& b = s.b[i];
            switch (b.k) {
                case Firefly:
                    b.st = !b.st;
                    break;
                case Rocket:
                    b.p = b.p > 0 ? b.p - 1 : 3;
                    break;
                case Fist:
                    b.st = b.st % 3 + 1;
                    break;
                case Cloud: {
                    bool al = true;
                    for (int d = 0; d < 6; d++)
                        if (has(G.nb[i][d])) al = false;
                    if (al) {
                        s.gone++;
                        b = Ball();
                    }
                } break;
                default:
                    break;
            }
            if (b.k && (b.cover == 1 || b.cover == 2)) b.cover = 3 - b.cover;
        }
        if (again) drop();
        landAir();
        int t = topShown();
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k == Clock && G.row[i] >= t) {
                if (--s.b[i].st == 0) {
                    Ball b = s.b[i];
                    b.k = Plain;
                    b.c = visColor();
                    s.b[i] = b;
                }
            }
        bool on[5];
        census(on);
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k == RoundRandom) {
                for (int k = 1; k <= 4; k++) {
                    int c = (s.b[i].c - 1 + k) % 4 + 1;
                    if (on[c]) {
                        s.b[i].c = c;
                        break;
                    }
                }
            }
        modeEnd();
    }
    // ---- modes
    void pushOff(int row) {
        for (int i = 0; i < s.n; i++)
            if (s.b[i].k && G.row[i] >= row) {
                if (s.b[i].fly) {
                    standby.push_back(s.b[i]);
                    s.b[i] = Ball();
                } else
                    fall(i);
            }
        drop();
    }
    void climb() {
        static thread_local vector<int> from(MAXN);
        vector<int> q{s.move};
        fill(from.begin(), from.end(), -2);
        int best = s.move, br = 999;
        if (!has(s.move)) {
            from[s.move] = -1;
            best = s.move;
            br = G.row[s.move];
        }
        for (size_t k = 0; k < q.size(); k++)
            for (int d = 0; d < 6; d++) {
                int j = G.nb[q[k]][d];
                if (j < 0 || G.row[j] > s.maxRow + 1 || (j < s.n && s.b[j].k) || from[j] != -2) continue;
                from[j] = q[k];
                q.push_back(j);
                if (G.row[j] < br) {
                    br = G.row[j];
                    best = j;
                }
            }
        if (br == 999 || (br == G.row[s.move] && !has(s.move))) return;
        s.move = best;
        if (br <= 7) {
            s.least = 3;
            if (br <= 3) s.least = 6 - br;
        }
        s.maxRow = br + s.least;
    }
    bool inner(int i) const {
        int r = G.row[i], c = G.col[i];
        return r & 1 ? c >= 1 && c <= 8 : c >= 1 && c <= 9;
    }
    void setBoss(int p) {
        if (G.row[p] == 0) p = G.idx(1, min(G.col[p], 8));
        s.boss = p;
    }
    void bossPick() {
        if (L.id == 30 && shots == 0) {
            s.boss = 717;
            return;
        }
        int R = deepRow();
        vector<int> v;
        for (int i = 0; i < s.n; i++)
            if (has(i) && i != s.boss && G.row[i] >= R - 5 && inner(i)) v.push_back(i);
        if (v.empty())
            s.boss = -1;
        else
            setBoss(v[rng.in(v.size())]);
    }
    void ring(bool fillUp) {
        if (s.boss < 0) return;
        for (int d = 0; d < 7; d++) {
            int j = d < 6 ? G.nb[s.boss][d] : s.boss;
            s.harm[d] = j;
            if (j < 0) {
                s.harmOn[d] = 0;
                continue;
            }
            if (fillUp && !has(j)) {
                bool on[5];
                census(on);
                vector<int> v;
                for (int c = 1; c < 5; c++)
                    if (on[c]) v.push_back(c);
                Ball b;
                b.k = Plain;
                b.c = v.empty() ? 1 + rng.in(4) : v[rng.in(v.size())];
                s.n = max(s.n, j + 1);
                s.b[j] = b;
            }
            s.harmOn[d] = has(j);
        }
    }
    void modeEnd() {
        switch (L.mode) {
            case 0: {
                bool any = false;
                for (int i = 0; i < s.n && !any; i++) any = s.b[i].k;
                s.won = !any;
            } break;
            case 1:
                s.won = s.saved >= s.cats;
                break;
            case 2: {
                for (int k = 0; k < 12; k++) {
                    int m = s.move;
                    climb();
                    pushOff(s.maxRow);
                    if (m == s.move) break;
                }
                landAir();
                s.won = G.row[s.move] == 0;
            } break;
            case 3: {
                bool hurt = false;
                for (int d = 0; d < 7; d++)
                    if (s.harm[d] >= 0 && s.harmOn[d] && !has(s.harm[d])) hurt = true;
                if (hurt) {
                    s.cd = 0;
                    if (--s.hp > 0) {
                        int old = min(deepRow(), G.row[s.boss]);
                        vector<int> v;
                        auto add = [&](int r) {
                            for (int i = 0; i < s.n; i++)
                                if (has(i) && i != s.boss && G.row[i] == r && (r < 2 || inner(i))) v.push_back(i);
                        };
                        int r0 = max(old - 6, 0), r1 = max(old - 5, 0), top = r0;
                        for (int r = r0; r <= r1; r++) add(r);
                        if (v.empty() && r0 >= 2) {
                            int r = r0 - 1;
                            while (r > 1 && v.empty()) {
                                add(r);
                                top = r--;
                            }
                        }
                        pushOff(max(top + 6, 10));
                        vector<int> u;
                        for (int i : v)
                            if (has(i)) u.push_back(i);
                        if (u.empty()) {
                            bossPick();
                            if (s.boss < 0) s.hp = 0;
                        } else
                            setBoss(u[rng.in(u.size())]);
                        if (s.hp > 0) {
                            landAir();
                            ring(true);
                        }
                    }
                } else if (++s.cd > 2) {
                    s.cd = 0;
                    vector<int> v;
                    int t = topShown();
                    for (int i = 0; i < s.n; i++)
                        if (s.b[i].k == Plain && G.row[i] >= t && !s.b[i].shell && !s.b[i].gift && !s.b[i].bond &&
                            !s.b[i].cover && !s.b[i].fly && !s.b[i].btn && find(s.harm, s.harm + 7, i) == s.harm + 7)
                            v.push_back(i);
                    for (int k = 0; k < 3 && !v.empty(); k++) {
                        int q = rng.in(v.size()), i = v[q];
                        v.erase(v.begin() + q);
                        int id = L.bossBalls.empty() ? 11 : L.bossBalls[rng.in(L.bossBalls.size())];
                        if (id < 1000)
                            s.b[i] = make({id}, -1);
                        else
                            mount(s.b[i], id);
                    }
                    bossPick();
                    if (s.boss < 0) s.hp = 0;
                    ring(true);
                } else
                    ring(false);
                s.won = s.hp < 1;
            } break;
            case 4: {
                int ce = G.idx(8, 8);
                for (int r = 0; r <= 16; r++) {
                    bool hit = false;
                    for (int k = 0; k < 17; k++) {
                        int i = G.idx(r, k);
                        if (has(i) && (r == 0 || r == 16 || k == 0 || k == 16 - (r & 1))) {
                            fall(i);
                            hit = true;
                            break;
                        }
                    }
                    if (hit) break;
                }
                drop();
                bool any = false;
                for (int d = 0; d < 6; d++) any |= has(G.nb[ce][d]);
                if (!any) {
                    if (++s.phase >= s.phases)
                        s.won = true;
                    else {
                        int en[5];
                        memcpy(en, s.en, sizeof en);
                        load(s.phase);
                        memcpy(s.en, en, sizeof en);
                        newPhase = true;
                    }
                }
            } break;
        }
    }
    bool newPhase = false;
    // ---- aiming
    struct Target {
        int cell;
        float ang;
        int bounces;
        float px, py, dx, dy;
    };
    float originY() const {
        if (L.mode == 4) return 0;
        int r = L.mode == 2 ? min(s.maxRow - 1, deepRow()) : deepRow();
        int n = L.mode == 2 ? (r >= 10 ? r - 10 : max(r - 10, -5)) : r > 10 ? r - 10 : r == 10 ? 0 : -1;
        return 9.336f + n * .8487f - 2.12f;
    }  // world y of row 0
    struct Disc {
        float x, y;
        int cell;
    };
    void discs(vector<Disc>& v, vector<Disc>& walls) const {
        v.clear();
        walls.clear();
        float oy = originY(), ca = cos(s.ang), sa = sin(s.ang);
        int c0 = G.idx(8, 8);
        for (int i = 0; i < s.n; i++) {
            const Ball& b = s.b[i];
            if (!b.k) continue;
            if (b.k == Balloon && b.cover != 1 && !b.bond) continue;
            if (ghost(b) && !b.bond) continue;
            float x, y;
            if (L.mode == 4) {
                float dx = G.x[i] - G.x[c0], dy = G.y[i] - G.y[c0];
                x = dx * ca - dy * sa;
                y = 2.97f + dx * sa + dy * ca;
            } else {
                x = G.x[i];
                y = oy + G.y[i];
            }
            (b.k == Rebound ? walls : v).push_back({x, y, i});
        }
    }
    int land(const Disc& h, float hx, float hy) const {
        float vx = hx - h.x, vy = hy - h.y, a = atan2(vy, vx) - (L.mode == 4 ? s.ang : 0);
        double t = a / (M_PI / 3);
        int d = (int)floor(t + .5);
        double off = t - d;
        d = (d % 6 + 6) % 6;
        auto ok = [&](int j) {
            return j >= 0 && j < MAXN &&
                   (j >= s.n || !s.b[j].k || (s.b[j].k == Balloon && s.b[j].cover != 1 && !s.b[j].bond) ||
                    (ghost(s.b[j]) && !fettered(s.b[j])));
        };
        int j = G.nb[h.cell][d];
        if (ok(j)) return j;
        d = (d + (off > 0 ? 1 : 5)) % 6;
        j = G.nb[h.cell][d];
        return ok(j) ? j : -2;
    }
    // one ray; answers the target cell, -1 out at the bottom, -2 refused
    Target trace(float ang, const vector<Disc>& ds, const vector<Disc>& walls, int maxB) const {
        float x = 0, y = -4.3f, dx = sin(ang), dy = cos(ang);
        float top = L.mode == 4 ? 9.3f : originY() + .45f;
        const float R = .49f;
        int fromWall = -1;
        for (int bn = 0; bn <= maxB; bn++) {
            float best = 1e9f;
            const Disc* hit = nullptr;
            for (auto& d : ds) {
                float vx = d.x - x, vy = d.y - y, t = vx * dx + vy * dy;
                if (t <= 0) continue;
                float p2 = vx * vx + vy * vy - t * t;
                if (p2 >= R * R) continue;
                t -= sqrt(R * R - p2);
                if (t < best) {
                    best = t;
                    hit = &d;
                }
            }
            float tw = 1e9f;
            int wall = 0;
            if (dx > 1e-6f) {
                tw = (4.9f - x) / dx;
                wall = 1;
            } else if (dx < -1e-6f) {
                tw = (-4.9f - x) / dx;
                wall = 2;
            }
            if (dy > 0) {
                float t = (top - y) / dy;
                if (t < tw) {
                    tw = t;
                    wall = 3;
                }
            } else {
                float t = (-5.5f - y) / dy;
                if (t < tw) {
                    tw = t;
                    wall = 4;
                }
            }
            float nx = 0, ny = 0;
            int wi = -1;
            for (auto& d : walls)
                if (d.cell != fromWall) {
                    static const float A[3] = {0, -1.0471976f, 1.0471976f};
                    float a = A[(int)s.b[d.cell].p], ux = cos(a), uy = sin(a), mx = -uy, my = ux,
                          den = dx * mx + dy * my;
                    if (fabs(den) < 1e-6f) continue;
                    float t = ((d.x - x) * mx + (d.y - y) * my) / den;
                    if (t <= 1e-3f || t >= tw) continue;
                    float hx = x + dx * t - d.x, hy = y + dy * t - d.y;
                    if (fabs(hx * ux + hy * uy) > .56f) continue;
                    tw = t;
                    wall = 5;
                    nx = mx;
                    ny = my;
                    wi = d.cell;
                }
            if (hit && best < tw) {
                float hx = x + dx * best, hy = y + dy * best;
                return {land(*hit, hx, hy), ang, bn, hx, hy, dx, dy};
            }
            float hx = x + dx * tw, hy = y + dy * tw;
            fromWall = -1;
            if (wall == 4) return {-1, ang, bn, 0, 0, 0, 0};
            if (wall == 3 && L.mode != 4) {
                for (int c = 0; c < 11; c++)
                    if (G.x[c] + .49f > hx) return {s.b[c].k ? -2 : c, ang, bn, hx, hy, dx, dy};
                return {-1, ang, bn, 0, 0, 0, 0};
            }
            if (wall == 5) {
                float q = dx * nx + dy * ny;
                dx -= 2 * q * nx;
                dy -= 2 * q * ny;
                fromWall = wi;
            } else if (wall == 3)
                dy = -dy;
            else
                dx = -dx;
            double th = atan2(dy, dx) * 180 / M_PI, tn = 0;
            if (th > 0 && th < 45)
                tn = 1;
            else if (th > 45 && th <= 90)
                tn = -1;
            else if (th > 90 && th < 135)
                tn = 1;
            else if (th > 135)
                tn = -1;
            else if (th < -135)
                tn = 1;
            else if (th < -90)
                tn = -1;
            else if (th < -45)
                tn = 1;
            else if (th <= 0)
                tn = -1;
            double r = (th + tn) * M_PI / 180;
            dx = cos(r);
            dy = sin(r);
            x = hx;
            y = hy;
        }
        return {-1, ang, maxB, 0, 0, 0, 0};
    }
    void targets(vector<Target>& out, float stepDeg, int maxB) const {
        vector<Disc> ds, walls;
        discs(ds, walls);
        if (L.mode != 4 && ds.size() > 150) {
        }
        out.clear();
        static thread_local vector<int16_t> at;
        at.assign(MAXN, -1);
        for (float a = -59.9f; a < 60; a += stepDeg) {
            Target t = trace(a * M_PI / 180, ds, walls, maxB);
            if (t.cell < 0) continue;
            int k = at[t.cell];
            if (k < 0) {
                at[t.cell] = out.size();
                out.push_back(t);
            } else if (t.bounces < out[k].bounces)
                out[k] = t;
        }
    }
    void turnFlower(const Target& t) {
        if (L.mode != 4) return;
        float ax = 0 - t.px, ay = 2.97f - t.py, l = hypot(ax, ay);
        if (l < 1e-4f) return;
        float z = (ax * t.dy - ay * t.dx) / l;
        s.ang += -135 * z * M_PI / 180;
    }
    // balloons on the way
    void popAlong(const Target& t) {
        bool any = false;
        for (int i = 0; i < s.n && !any; i++) any = s.b[i].k == Balloon;
        if (!any) return;
        float x = 0, y = -4.3f, dx = sin(t.ang), dy = cos(t.ang), oy = originY();
        for (int bn = 0; bn <= t.bounces; bn++) {
            float tw = bn == t.bounces ? hypot(t.px - x, t.py - y) : dx > 0 ? (4.9f - x) / dx : (-4.9f - x) / dx;
            for (int i = 0; i < s.n; i++)
                if (s.b[i].k == Balloon && s.b[i].cover != 1 && !s.b[i].bond) {
                    float vx = G.x[i] - x, vy = oy + G.y[i] - y, q = vx * dx + vy * dy;
                    if (q < 0 || q > tw) continue;
                    if (vx * vx + vy * vy - q * q < .8f) s.b[i] = Ball();
                }
            x += dx * tw;
            y += dy * tw;
            dx = -dx;
        }
    }
};

// ---------------------------------------------------------------- the bot
struct Bot {
    Game& g;
    Rng rng;
    Bot(Game& x, uint64_t seed) : g(x), rng(seed) {}
    static double cost(const Ball& b) {
        if (!b.k) return 0;
        double c = 1;
        if (b.shell == 1) c += 1;
        if (Game::fettered(b)) c += 3;
        if (b.btn) c += b.btn;
        if (b.cover == 1) c += .5;
        switch (b.k) {
            case Stone:
            case Wood:
            case Wolf:
                return c + 3;
            case Turn:
            case Rebound:
                return c + 6;
            case Flower:
                return 99;
            case Cloud:
            case Plate:
            case Fire:
            case Snow:
            case Bomb:
            case Winnower:
            case Rocket:
            case Fist:
            case Super:
            case Wish:
            case Nebula:
            case Variant:
            case Dye:
            case Clock:
                return c;
            case Balloon:
                return .1;
            case Hole:
                return c + 1;
            default:
                return c;
        }
    }
    // shots needed to reach each cell from the open side: entering a new colour group costs, moving inside it does not
    void reach(const State& s, vector<float>& dist, const vector<int>& src) const {
        const Geo& G = g.G;
        dist.assign(MAXN, 1e9f);
        vector<vector<int>> q(60);
        for (int i : src) {
            dist[i] = 0;
            q[0].push_back(i);
        }
        for (int lv = 0; lv < 60; lv++)
            for (size_t k = 0; k < q[lv].size(); k++) {
                int i = q[lv][k];
                if ((int)(dist[i] * 2 + .01f) != lv) continue;
                for (int d = 0; d < 6; d++) {
                    int j = G.nb[i][d];
                    if (j < 0 || j >= s.n) continue;
                    const Ball &a = s.b[i], &b = s.b[j];
                    float c;
                    if (!b.k)
                        c = 0;
                    else if (a.k && a.c && a.c == b.c && b.k != Stone)
                        c = 0;
                    else {
                        c = cost(b);
                        if (b.c) {
                            int same = 0;
                            for (int e = 0; e < 6; e++) {
                                int n = G.nb[j][e];
                                if (n >= 0 && n < s.n && s.b[n].c == b.c) same++;
                            }
                            if (!same) c += 1;
                        }
                    }
                    float nd = dist[i] + c;
                    if (nd < dist[j] - .01f) {
                        dist[j] = nd;
                        int b2 = min(59, (int)(nd * 2 + .01f));
                        if (b2 >= lv) q[b2].push_back(j);
                    }
                }
            }
    }
    double value(const State& s) const {
        const Geo& G = g.G;
        if (s.won) return 1000;
        double v = s.gone * .12 + s.extra * .6;
        static thread_local vector<float> d;
        vector<int> src;
        switch (g.L.mode) {
            case 0: {
                int n = 0, lone = 0;
                for (int i = 0; i < s.n; i++)
                    if (s.b[i].k) {
                        n++;
                        bool m = false;
                        for (int e = 0; e < 6; e++) {
                            int j = G.nb[i][e];
                            if (j >= 0 && j < s.n && s.b[j].k && s.b[j].c == s.b[i].c) m = true;
                        }
                        if (!m) lone++;
                    }
                return v - n * .5 - lone * .7;
            }
            case 1: {
                v += s.saved * 6;
                int R = -1;
                for (int i = s.n - 1; i >= 0; i--)
                    if (s.b[i].k) {
                        R = G.row[i];
                        break;
                    }
                for (int k = 0; k < 11; k++) {
                    int i = G.idx(R + 1, k);
                    if (i >= 0 && i < s.n) src.push_back(i);
                }
                reach(s, d, src);
                for (int i = 0; i < s.n; i++)
                    if (s.b[i].k == Cat) v -= min(d[i], 30.f) * 1.1 + 1;
                return v;
            }
            case 2: {
                v += -(double)G.row[s.move] * 2.5;
                src.push_back(s.move);
                reach(s, d, src);
                float m = 1e9;
                for (int k = 0; k < 11; k++) m = min(m, d[k]);
                float up = 1e9;
                int r = max(0, G.row[s.move] - 4);
                for (int k = 0; k < 11; k++) {
                    int i = G.idx(r, k);
                    if (i >= 0) up = min(up, d[i]);
                }
                return v - min(up, 30.f) * 2 - min(m, 40.f) * .6;
            }
            case 3: {
                v += -s.hp * 14;
                int R = -1;
                for (int i = s.n - 1; i >= 0; i--)
                    if (s.b[i].k) {
                        R = G.row[i];
                        break;
                    }
                for (int k = 0; k < 11; k++) {
                    int i = G.idx(R + 1, k);
                    if (i >= 0 && i < s.n) src.push_back(i);
                }
                reach(s, d, src);
                float m = 30;
                for (int k = 0; k < 7; k++)
                    if (s.harm[k] >= 0 && s.harm[k] < s.n && s.b[s.harm[k]].k) m = min(m, d[s.harm[k]]);
                return v - m * 2.2 - s.cd * .5;
            }
            case 4: {
                v += s.phase * 40;
                int ce = G.idx(8, 8);
                int n = 0;
                for (int i = 0; i < s.n; i++)
                    if (s.b[i].k) n++;
                for (int k = 0; k < 17; k++) {
                    src.push_back(G.idx(0, k));
                    src.push_back(G.idx(16, k));
                }
                reach(s, d, src);
                for (int e = 0; e < 6; e++) {
                    int j = G.nb[ce][e];
                    if (s.b[j].k) v -= 3 + min(d[j], 20.f) * .8;
                }
                return v - n * .12;
            }
        }
        return v;
    }
    static bool near(const Game& g, int t, int c) {
        for (int d = 0; d < 6; d++) {
            int j = g.G.nb[t][d];
            if (g.has(j) && Game::matches(g.s.b[j], c)) return true;
        }
        return false;
    }
    struct Pick {
        Game::Target t;
        int which = 0, skill = 0;
        double v = -1e9;
    };
    // play one shot; answers false when no shot is possible
    bool move(float noise) {
        vector<Game::Target> ts;
        g.targets(ts, 1.25f, 2);
        if (ts.empty()) return false;
        State s0 = g.s;
        vector<Pick> ps;
        Rng r0 = g.rng;
        auto see = [&](const Game::Target& t) {
            double p = t.bounces == 0 ? .8 : t.bounces == 1 ? .35 : .05;
            return rng.f() < p;
        };
        auto tryOne = [&](const Game::Target& t, int c, int sk) {
            g.s = s0;
            g.rng = Rng(rng.next());
            g.newPhase = false;
            g.popAlong(t);
            g.shot(t.cell, c, sk);
            double v = value(g.s);
            if (g.s.gone == s0.gone && !g.s.won) {
                v -= 1.2;
                if (near(g, t.cell, c)) v += .9;
            }
            return v;
        };
        vector<Game::Target> seen;
        for (auto& t : ts)
            if (see(t)) seen.push_back(t);
        if (seen.empty()) seen = ts;
        int nb = min<int>(g.baby.size(), 2);
        for (int b = 0; b < nb; b++) {
            if (b && g.baby[1] == g.baby[0]) break;
            for (auto& t : seen) {
                Pick p;
                p.t = t;
                p.which = b;
                p.v = tryOne(t, g.baby[b], 0);
                ps.push_back(p);
            }
        }
        for (int c = 1; c <= 4; c++) {
            static const int sk[5] = {0, 1, 4, 8, 2};
            if (s0.en[c] < 160 || !(g.L.skills & sk[c])) continue;
            for (auto& t : seen) {
                Pick p;
                p.t = t;
                p.skill = sk[c];
                p.v = tryOne(t, g.baby[0], sk[c]) - 2.0;
                ps.push_back(p);
            }
        }
        sort(ps.begin(), ps.end(), [](const Pick& a, const Pick& b) { return a.v > b.v; });
        int K = min<int>(LOOK, ps.size());
        int bi = 0;
        double bv = -1e9;
        for (int k = 0; k < K; k++) {
            double v = ps[k].v;
            if (v < 900 && nb > 1) {
                tryOne(ps[k].t, g.baby[ps[k].which], ps[k].skill);
                State s1 = g.s;
                if (!s1.won) {
                    int c2 = g.baby[ps[k].skill ? 1 : 1 - ps[k].which];
                    vector<Game::Target> t2;
                    g.targets(t2, 2.5f, 1);
                    double m = -1e9;
                    State keep = s0;
                    s0 = s1;
                    for (auto& t : t2) m = max(m, tryOne(t, c2, 0));
                    s0 = keep;
                    if (m > -1e8) v = .35 * v + .65 * m;
                }
            }
            v += noise * rng.gauss();
            if (v > bv) {
                bv = v;
                bi = k;
            }
        }
        g.s = s0;
        g.rng = r0;
        g.newPhase = false;
        Pick p = ps[rng.f() < SLIP ? rng.in(ps.size()) : bi];
        play(p);
        return true;
    }
    void play(const Pick& p) {
        if (p.which) swap(g.baby[0], g.baby[1]);
        int c = g.baby[0];
        g.baby.erase(g.baby.begin());
        if (p.skill) {
            static const int col[9] = {0, 1, 4, 0, 2, 0, 0, 0, 3};
            g.s.en[col[p.skill]] = 0;
        }
        if (!g.queue.empty()) g.baby.push_back(g.draw());
        g.popAlong(p.t);
        g.shots++;
        int ex = g.s.extra;
        bool old[5];
        memcpy(old, g.onb, sizeof old);
        g.shot(p.t.cell, c, p.skill);
        g.turnFlower(p.t);
        if (g.newPhase) {
            g.s.ang = 0;
            g.weights();
            g.newPhase = false;
        }
        bool on[5];
        g.census(on);
        for (int k = 1; k < 5; k++) {
            if (old[k] && !on[k]) {
                g.onb[k] = false;
                g.shift(k, -g.w[k]);
                g.w[k] = 0;
            }
            g.onb[k] = on[k];
        }
        g.added += g.s.extra - ex;
        for (int k = 0; k < g.s.extra - ex; k++) g.queue.insert(g.queue.begin(), 5);
        bool any = false;
        for (int k = 1; k < 5; k++) any |= on[k];
        for (auto& b : g.baby)
            if ((any && !on[b]) || !g.visible(b)) b = g.visColor();
        g.mirrors();
    }
};

static Level read(const string& f) {
    ifstream in(f);
    stringstream ss;
    ss << in.rdbuf();
    string t = ss.str();
    if (t.empty()) {
        fprintf(stderr, "cannot read %s\n", f.c_str());
        exit(1);
    }
    Parser P{t.c_str()};
    Json j = P.val();
    Level L;
    L.id = j["Id"].i();
    L.mode = j["gameMold"].i();
    L.hard = j["HardType"].i();
    L.skills = j["BaseSkill"].i();
    L.hp = j["BossHp"].i();
    L.balls = j["BallList"].ints();
    L.bossBalls = j["BossBalls"].ints();
    L.cols = j["TotolColors"].ints();
    L.aimKinds = j["SpriteBallTypes"].ints();
    for (auto& r : j["RotateColor"].a) L.rotCols.push_back(r["ColorTypes"].ints());
    for (auto& c : j["ChessList"].a) L.cells.push_back({c["Index"].i(), c["Ids"].ints()});
    for (auto& p : j["GiftBallPools"].a) L.pools.push_back({p["Ids"].ints(), p["BallIds"].ints()});
    for (auto& p : j["ButtonLinkConf"].a) {
        for (int i : p["Indexs"].ints()) L.link[i] = L.links.size();
        L.links.push_back(p["Indexs"].ints());
    }
    return L;
}

// ---------------------------------------------------------------- main
static void show(const Game& g) {
    for (int r = 0; r <= g.deepRow() + 1; r++) {
        string l = r & 1 ? " " : "";
        for (int c = 0; c < g.G.C - (r & 1); c++) {
            int i = g.G.idx(r, c);
            char ch = '.';
            if (g.has(i)) {
                const Ball& b = g.s.b[i];
                ch = b.c ? "?robg"[b.c] : '#';
                if (b.k == Cat) ch = toupper(ch);
            }
            if (i == g.s.boss) ch = 'X';
            if (g.L.mode == 2 && i == g.s.move) ch = '@';
            l += ch;
            l += ' ';
        }
        printf("%3d %s\n", r, l.c_str());
    }
}
int main(int argc, char** argv) {
    registry();
    G11 = new Geo(11);
    G17 = new Geo(17);
    int games = 200, cap = 90;
    bool verbose = false;
    float noise = 4;
    vector<string> fs;
    int aimTest = 0, plain = 0, seed = 0;
    for (int i = 1; i < argc; i++) {
        string a = argv[i];
        if (a == "-g")
            games = atoi(argv[++i]);
        else if (a == "-v")
            verbose = true;
        else if (a == "-n")
            noise = atof(argv[++i]);
        else if (a == "-k")
            LOOK = atoi(argv[++i]);
        else if (a == "-s")
            SLIP = atof(argv[++i]);
        else if (a == "-a")
            aimTest = 1;
        else if (a == "-p")
            plain = 1;
        else if (a == "-r")
            seed = atoi(argv[++i]) * 100000;
        else
            fs.push_back(a);
    }
    for (auto& f : fs) {
        Level L = read(f);
        if (aimTest) {
            Game g(L, 1);
            g.start();
            vector<Game::Disc> ds, wl;
            g.discs(ds, wl);
            map<int, array<float, 3>> m;
            for (float a = -59.9; a < 60; a += .1f) {
                auto t = g.trace(a * M_PI / 180, ds, wl, 3);
                if (t.cell >= 0) {
                    auto& q = m[t.cell];
                    if (q[0] == 0) q = {0, 0, 0};
                    q[0] += .1f;
                    if (t.bounces == 0) {
                        q[1] += .1f;
                        q[2] = a;
                    }
                }
            }
            printf("%d baby %d %d R %d:", L.id, g.baby[0], g.baby.size() > 1 ? g.baby[1] : 0, g.deepRow());
            for (auto& p : m) {
                Game h(L, 1);
                h.start();
                int before = h.s.gone;
                if (L.mode != 4 || true) h.shot(p.first, g.baby[0], 0);
                printf(" %d[%.1f/%.1f@%.0f -%d e%d,%d,%d,%d%s]", p.first, p.second[0], p.second[1], p.second[2],
                       h.s.gone - before, h.s.en[1], h.s.en[2], h.s.en[3], h.s.en[4], h.s.won ? " WON" : "");
            }
            printf("\n");
            continue;
        }
        vector<int> need(games, 999);
        int nt = min<int>(8, games);
        vector<thread> th;
        for (int t = 0; t < nt; t++)
            th.emplace_back([&, t] {
                for (int k = t; k < games; k += nt) {
                    Level L2 = L;
                    while ((int)L2.balls.size() < cap) L2.balls.push_back(5);
                    auto g = make_unique<Game>(L2, seed + 1000 + k);
                    g->start();
                    Bot b(*g, seed + 77 + k);
                    if (verbose && k == 0) {
                        show(*g);
                    }
                    while (!g->s.won && !g->baby.empty() && g->shots < cap) {
                        if (!b.move(noise)) break;
                        if (verbose && k == 0) {
                            printf("shot %d saved %d/%d hp %d phase %d en %d %d %d %d\n", g->shots, g->s.saved,
                                   g->s.cats, g->s.hp, g->s.phase, g->s.en[1], g->s.en[2], g->s.en[3], g->s.en[4]);
                            show(*g);
                        }
                    }
                    if (g->s.won) need[k] = max(1, g->shots - g->added);
                }
            });
        for (auto& t : th) t.join();
        sort(need.begin(), need.end());
        int won = 0, at = 0;
        for (int n : need) {
            won += n < 999;
            at += n <= (int)L.balls.size();
        }
        printf("%d mode %d hard %d balls %zu at %.3f won %.3f q", L.id, L.mode, L.hard, L.balls.size(),
               (double)at / games, (double)won / games);
        if (plain) {
            printf(" n");
            for (int n : need) printf(" %d", n);
        } else
            for (int q = 5; q <= 95; q += 5) printf(" %d", need[min<int>(games - 1, (int)ceil(q / 100.0 * games) - 1)]);
        printf("\n");
        fflush(stdout);
    }
}
