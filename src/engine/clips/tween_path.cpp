#include <algorithm>

#include "engine/clips/tween_body.h"

namespace {

constexpr int Samples = 10;  // per segment, to measure its arc length

struct Piece {  // cubic Bezier segment
    Point a, b, c, d;
    Point At(float t) const {
        const float u = 1 - t;
        return a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
    }
};

// Catmull-Rom spline through the points.
std::vector<Piece> Through(const std::vector<Point>& points) {
    std::vector<Piece> pieces;
    for (size_t i = 0; i + 1 < points.size(); i++) {
        const Point from = points[i], to = points[i + 1];
        const Point before = i > 0 ? points[i - 1] : from * 2 - to;
        const Point after = i + 2 < points.size() ? points[i + 2] : to * 2 - from;
        pieces.push_back({from, from + (to - before) / 6, to - (after - from) / 6, to});
    }
    return pieces;
}

class PathBody : public TweenBody {
public:
    enum class Kind { Points, Curve };
    PathBody(Ref<Node> node, Kind kind, bool world, std::vector<Point> points, double seconds)
        : TweenBody(node, seconds, Ease::OutQuad), _kind(kind), _world(world), _points(std::move(points)) {}

    Delegate<void(int)> atPoint;

private:
    void Begin() override {
        const Point from = _world ? GetNode().WorldPosition() : GetNode().Position();
        if (relative) {
            for (Point& point : _points) point += from;
        }
        if (_kind == Kind::Curve) {
            _pieces.assign(1, {from, _points[1], _points[2], _points[0]});
        } else {
            std::vector<Point> all = {from};
            // Skip points at the start position.
            while (_standing < _points.size() && _points[_standing] == from) _standing++;
            all.insert(all.end(), _points.begin() + std::ptrdiff_t(_standing), _points.end());
            _pieces = Through(all);
        }
        _lengths = {0};
        for (const Piece& piece : _pieces) {
            for (int i = 0; i < Samples; i++) {
                const Point a = piece.At(float(i) / Samples), b = piece.At(float(i + 1) / Samples);
                _lengths.push_back(_lengths.back() + Distance(a, b));
            }
        }
    }
    void Show(double progress) override {
        if (_pieces.empty()) {
            Reach(_points.size());
            return;
        }
        const float way = float(progress) * _lengths.back();
        const auto next = std::ranges::upper_bound(_lengths, way);
        const size_t sample =
            size_t(std::clamp<std::ptrdiff_t>(next - _lengths.begin() - 1, 0, std::ptrdiff_t(_lengths.size()) - 2));
        const float step = _lengths[sample + 1] - _lengths[sample];
        // Extrapolate past the ends, for overshooting eases.
        const float part = (float(sample % Samples) + (step > 0 ? (way - _lengths[sample]) / step : 0)) / Samples;
        const Piece& piece = _pieces[sample / Samples];
        Place(progress == 1 ? piece.d : Beyond(piece, part));
        Reach(progress == 1 ? _points.size() : _standing + sample / Samples);
    }
    void Rewind() override { _reached = 0; }

    static Point Beyond(const Piece& piece, float part) {
        if (part < 0) return piece.a + (piece.At(1.f / Samples) - piece.a) * (part * Samples);
        if (part > 1) return piece.d + (piece.d - piece.At(1 - 1.f / Samples)) * ((part - 1) * Samples);
        return piece.At(part);
    }
    void Place(Point point) {
        if (_world) {
            GetNode().SetWorldPosition(point);
        } else {
            GetNode().SetPosition(point);
        }
    }
    void Reach(size_t count) {
        while (_reached < count && !IsGone() && !GoesBack) {
            const int point = int(_reached++);
            Guarded([&] { atPoint(point); });
        }
    }
    Node& GetNode() const { return static_cast<Node&>(*Target()); }

    Kind _kind;
    bool _world;
    std::vector<Point> _points;
    size_t _standing = 0, _reached = 0;  // counts of points
    std::vector<Piece> _pieces;
    std::vector<float> _lengths;  // up to each sample
};

Tween Start(Ref<Node> node, PathBody::Kind kind, bool world, std::vector<Point> points, double seconds) {
    return StartTween(new PathBody(node, kind, world, std::move(points), seconds));
}

}  // namespace

Tween MoveAlong(Ref<Node> node, std::vector<Point> points, double seconds) {
    return Start(node, PathBody::Kind::Points, false, std::move(points), seconds);
}
Tween MoveWorldAlong(Ref<Node> node, std::vector<Point> points, double seconds) {
    return Start(node, PathBody::Kind::Points, true, std::move(points), seconds);
}
Tween MoveWorldCurve(Ref<Node> node, Point to, Point control1, Point control2, double seconds) {
    return Start(node, PathBody::Kind::Curve, true, {to, control1, control2}, seconds);
}

Tween Tween::SetAtPoint(Delegate<void(int)> callback) const {
    if (auto* path = dynamic_cast<PathBody*>(_body.Get())) path->atPoint = std::move(callback);
    return *this;
}
