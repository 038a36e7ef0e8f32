/*
 * Builds the mesh of a line with width, joins and caps, in which overlapping pieces don't show
 * twice where they are translucent. Line::BuildMesh cleans the points, bends them into a curve if
 * asked, and lets Stroker cut the way into segments and joins and PaintCap add the ends. Stroke
 * turns a place along and across the line into a vertex with its texture coordinates. Each shape
 * goes through one shared Painting, which removes what earlier bodies cover, so the order of
 * painting decides which piece wins.
 */
#include "engine/drawing/Line.h"

#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Curve.h"
#include "engine/drawing/Texture.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Line)

namespace {

constexpr float HARDLY = 0.02f;  // pixels by which shapes that only touch may overlap
// What a damaged template can ask for stays within these.
constexpr int MOST_SEGMENTS = 500;
constexpr float MOST_REPEATS = 64;  // of the texture, in one segment

float Dot(Vector2 a, Vector2 b) {
  return a.x * b.x + a.y * b.y;
}
// Positive when b points to the left of a, negative to the right; the tests for sides below rest
// on this sign.
float Cross(Vector2 a, Vector2 b) {
  return a.x * b.y - a.y * b.x;
}
Vector2 Left(Vector2 direction) {
  return {-direction.y, direction.x};
}

// --- convex shapes, counter-clockwise

using Shape = std::vector<Vertex>;

/// What of a shape lies to the right of the line from a point in a direction.
Shape RightOf(const Shape& shape, Vector2 point, Vector2 direction) {
  // Goes round the edges, keeps the corners on the right or on the line itself, and adds a point
  // where an edge crosses it. The order of the corners stays, so a convex counter-clockwise shape
  // remains one.
  Shape kept;
  for (size_t i = 0; i < shape.size(); ++i) {
    const Vertex &from = shape[i], &to = shape[(i + 1) % shape.size()];
    const float a = Cross(direction, from.position - point), b = Cross(direction, to.position - point);
    if (a <= 0) kept.push_back(from);
    if ((a < 0 && b > 0) || (a > 0 && b < 0)) {
      // With a = -1 and b = 3 the crossing lies at 0.25 of the edge. The signs differ here, so the
      // divisor can't be zero.
      const float t = a / (a - b);
      kept.push_back({Lerp(from.position, to.position, t), Lerp(from.uv, to.uv, t), {}});
    }
  }
  // Fewer than three corners have no area; callers take an empty shape as nothing left.
  return kept.size() < 3 ? Shape() : kept;
}

/// Paints shapes one after the other, each only where none was before.
class Painting {
 public:
  explicit Painting(Mesh& mesh) : m_mesh(mesh) {}

  /// `body` is the shape without its transparent border.
  void Add(const Shape& shape, Shape body) {
    // Starts with the whole shape and cuts each earlier body out of all pieces left so far. The
    // work for a new shape therefore grows with the number painted before it.
    std::vector<Shape> rest{shape};
    for (const Shape& painted : m_bodies) {
      std::vector<Shape> remaining;
      for (Shape& part : rest) TakeAway(std::move(part), painted, remaining);
      rest = std::move(remaining);
    }
    for (const Shape& part : rest) AddToMesh(part);
    // Only the body counts as painted, so later shapes can still show through an earlier one's
    // transparent border.
    m_bodies.push_back(std::move(body));
  }

 private:
  static void TakeAway(Shape shape, const Shape& painted, std::vector<Shape>& rest) {
    // Keeps a shape whole that isn't touched, instead of splitting it along edges that don't
    // matter.
    if (AreApart(shape, painted)) return rest.push_back(std::move(shape));
    // The inside of a counter-clockwise shape is to the left of each edge. What lies to the right
    // is outside and goes to the rest; the remainder is tried against the next edge. What is left
    // after the last edge is covered and dropped.
    for (size_t i = 0; i < painted.size() && !shape.empty(); ++i) {
      const Vector2 from = painted[i].position, along = painted[(i + 1) % painted.size()].position - from;
      if (Shape outside = RightOf(shape, from, along); !outside.empty()) rest.push_back(std::move(outside));
      shape = RightOf(shape, from, -along);
    }
  }

  static bool AreApart(const Shape& shape, const Shape& painted) {
    for (size_t i = 0; i < painted.size(); ++i) {
      const Vector2 from = painted[i].position, along = painted[(i + 1) % painted.size()].position - from;
      // The cross product is the distance from the edge times the edge's length, so the tolerance
      // has to be multiplied by that length too: for an edge of 50 it is 1.
      const float nearly = HARDLY * along.Length();
      if (std::all_of(shape.begin(), shape.end(),
                      [&](const Vertex& v) { return Cross(along, v.position - from) < nearly; }))
        return true;
    }
    // A body that was cut down to nothing has no edges and covers nothing.
    return painted.empty();
  }

  void AddToMesh(const Shape& shape) {
    std::vector<uint32_t> fan;
    // Five corners give 0, 1, 2, then 0, 2, 3, then 0, 3, 4. This works because the shapes are
    // convex.
    for (uint32_t i = 2; i < shape.size(); ++i) fan.insert(fan.end(), {0, i - 1, i});
    m_mesh.AddTriangles(shape, fan);
  }

  Mesh& m_mesh;
  std::vector<Shape> m_bodies;
};

// --- the stroke

/// How a sprite's pixels lie across a line of some width.
struct Stroke {
  float scale = 1, left, right;  // half widths, transparent borders included
  Atlas::Picture picture;
  float length = 0;  // of the texture along the line; 0 for plain colour

  Stroke(const Sprite* sprite, float width) : left(width / 2), right(width / 2) {
    if (!sprite) return;
    // The sprite's body height becomes the line's width: a body of 64 x 20 on a line of 10 gives
    // scale 0.5 and a length of 32. With an outset of 4 at the top, the left half grows from 5 to
    // 7.
    scale = width / sprite->BodySize().y;
    left += sprite->outset.top * scale;
    right += sprite->outset.bottom * scale;
    length = sprite->BodySize().x * scale;
    picture = sprite->GetPicture();
    // Half a pixel at both ends belongs to the neighbours in the texture as well.
    const float half = picture.texture ? 0.5f / float(picture.texture->Width()) : 0;
    picture.uv.x += half;
    picture.uv.width -= 2 * half;
  }

  /// `across` counts from the line to its left.
  Vertex At(Vector2 point, Vector2 toLeft, float across, float part) const {
    const Rect& uv = picture.uv;
    // The sprite's top lies at the left edge of the line. With left 7 and right 5, an across of 1
    // gives (7 - 1) / 12, the middle of the picture.
    return {point + toLeft * across,
            {uv.x + uv.width * part, uv.y + uv.height * (left - across) / (left + right)},
            {}};
  }
};

struct Segment {
  Vector2 from, to, direction;
  float length;
};

class Stroker {
 public:
  Stroker(const std::vector<Vector2>& points, const Stroke& stroke, float width, float shift,
          Painting& painting)
      : m_stroke(stroke), m_half(width / 2), m_shift(shift), m_painting(painting) {
    for (size_t i = 1; i < points.size(); ++i) {
      const Vector2 way = points[i] - points[i - 1];
      // Divides by the distance, so neighbouring points must differ; WithoutRepeats sees to that
      // beforehand.
      m_segments.push_back({points[i - 1], points[i], way / way.Length(), way.Length()});
    }
  }

  void Paint() {
    float distance = 0;
    for (size_t i = 0; i < m_segments.size(); ++i) {
      PaintSegment(i, distance);
      // Counts on over all segments, so that the texture doesn't start anew at each corner.
      distance += m_segments[i].length;
      if (i + 1 < m_segments.size()) PaintJoin(m_segments[i], m_segments[i + 1], PartAt(distance));
    }
  }

 private:
  float PartAt(float distance) const {
    if (m_stroke.length == 0) return 0;
    // With a length of 32 and a shift of 0.25, distance 80 gives 2.5 - 0.25 = 2.25 and so part
    // 0.25. The floor also brings negative values into the range from 0 to 1.
    const float lengths = distance / m_stroke.length - m_shift;
    return lengths - std::floor(lengths);
  }

  /// In pieces that end where the texture begins anew.
  void PaintSegment(size_t index, float distance) {
    const Segment& segment = m_segments[index];
    // False for plain colour, whose length is 0, and where the texture would repeat too often. The
    // segment is then a single piece, and nothing below divides by the length.
    const bool repeats = m_stroke.length * MOST_REPEATS > segment.length;
    for (float done = 0; done < segment.length;) {
      const float part = PartAt(distance + done), left = segment.length - done;
      // At part 0.25 of a length of 32, a piece ends after 24 at the latest. The lower limit keeps
      // the loop moving when part is almost 1; end is held at 1 because such a step may go past
      // the texture's end.
      const float piece = repeats ? std::min(left, std::max((1 - part) * m_stroke.length, 0.01f)) : left;
      const Vector2 from = segment.from + segment.direction * done, to = from + segment.direction * piece;
      const float end = repeats ? std::min(part + piece / m_stroke.length, 1.f) : 0;
      const auto shape = [&](float toLeft, float toRight) {
        const Vector2 side = Left(segment.direction);
        return CutAtJoins(index,
                          {m_stroke.At(from, side, -toRight, part), m_stroke.At(to, side, -toRight, end),
                           m_stroke.At(to, side, toLeft, end), m_stroke.At(from, side, toLeft, part)});
      };
      m_painting.Add(shape(m_stroke.left, m_stroke.right), shape(m_half, m_half));
      done += piece;
    }
  }

  /// On the inner side of a turn two segments meet in the middle. Where they are too short for that, one
  /// covers the other.
  Shape CutAtJoins(size_t index, Shape shape) const {
    // Each cut runs through the shared point along the middle of the turn. At the start the
    // segment keeps what lies ahead of it, and at the end, with the direction reversed, what lies
    // behind.
    const Segment& segment = m_segments[index];
    if (index > 0)
      if (const auto middle = MiddleOfTurn(m_segments[index - 1], segment))
        shape = RightOf(shape, segment.from, *middle);
    if (index + 1 < m_segments.size())
      if (const auto middle = MiddleOfTurn(segment, m_segments[index + 1]))
        shape = RightOf(shape, segment.to, -*middle);
    return shape;
  }

  /// To the left of the way on.
  std::optional<Vector2> MiddleOfTurn(const Segment& from, const Segment& to) const {
    const Vector2 ahead = from.direction + to.direction;
    // The inner edges meet at half the width times tan(turn / 2) from the corner, which is sin /
    // (1 + cos). Both sides are multiplied by 1 + cos, so turning right back divides by nothing.
    // For a right angle and a half width of 7, both segments must be longer than 7.
    const float reach =
        std::max(m_stroke.left, m_stroke.right) * std::abs(Cross(from.direction, to.direction));
    if (reach >= std::min(from.length, to.length) * (1 + Dot(from.direction, to.direction)))
      return std::nullopt;
    return Left(ahead);
  }

  /// Fills the outer side of a turn.
  void PaintJoin(const Segment& from, const Segment& to, float part) {
    const float turn = std::atan2(Cross(from.direction, to.direction), Dot(from.direction, to.direction));
    // Almost straight on, there is no gap to fill.
    if (std::abs(turn) < 0.001f) return;
    constexpr float STEP = 0.25f;
    // Steps of at most 0.25 radians: a right angle of 1.57 gives 6 + 1 = 7.
    const int steps = int(std::abs(turn) / STEP) + 1;
    const auto shape = [&](float toLeft, float toRight) {
      Shape fan{m_stroke.At(from.to, {}, 0, part)};
      for (int i = 0; i <= steps; ++i) {
        const float angle = turn * float(i) / float(steps);
        // The left side of the first segment, rotated by the angle; at the full turn it is the
        // left side of the second.
        const Vector2 side = Left(from.direction) * std::cos(angle) - from.direction * std::sin(angle);
        // A left turn opens its gap on the right, where across is negative, and a right turn on
        // the left.
        fan.push_back(m_stroke.At(from.to, side, turn > 0 ? -toRight : toLeft, part));
      }
      // A right turn sweeps clockwise, but the cuts need counter-clockwise shapes.
      if (turn < 0) std::reverse(fan.begin(), fan.end());
      return fan;
    };
    m_painting.Add(shape(m_stroke.left, m_stroke.right), shape(m_half, m_half));
  }

  const Stroke& m_stroke;
  float m_half, m_shift;
  Painting& m_painting;
  std::vector<Segment> m_segments;
};

void PaintCap(const Sprite& sprite, const Stroke& stroke, Vector2 point, Vector2 outwards, Vector2 toLeft,
              float width, Painting& painting) {
  // Only the part of the cap sprite left of its pivot is used, with the pivot at the line's end
  // and the sprite's left edge outermost. A width of 40, a pivot of 0.5 and scale 0.5 reach 10
  // beyond the point.
  const float reach = sprite.size.x * sprite.pivot.x * stroke.scale;
  const auto shape = [&](float left, float right) {
    const Vector2 end = point + outwards * reach;
    Shape corners{stroke.At(point, toLeft, -right, sprite.pivot.x),
                  stroke.At(point, toLeft, left, sprite.pivot.x), stroke.At(end, toLeft, left, 0),
                  stroke.At(end, toLeft, -right, 0)};
    // The corners come out clockwise at the line's last point, where toLeft is also left of
    // outwards, and counter-clockwise at its first.
    if (Cross(outwards, toLeft) > 0) std::reverse(corners.begin(), corners.end());
    return corners;
  };
  painting.Add(shape(stroke.left, stroke.right), shape(width / 2, width / 2));
}

std::vector<Vector2> WithoutRepeats(std::vector<Vector2> points) {
  // Only neighbours are compared, so a line that returns to its start keeps its last point.
  const auto same = [](Vector2 a, Vector2 b) { return (a - b).Length() < 0.01f; };
  points.erase(std::unique(points.begin(), points.end(), same), points.end());
  return points;
}

}  // namespace

void Line::SetPoints(std::vector<Vector2> points) {
  m_points = std::move(points);
  MarkChanged();
}

void Line::SetSprites(std::shared_ptr<Sprite> body, std::shared_ptr<Sprite> cap) {
  m_body = std::move(body);
  m_cap = std::move(cap);
  MarkChanged();
}

void Line::SetWidth(float width) {
  m_width = width;
  MarkChanged();
}

void Line::SetSegments(int segments) {
  m_segments = segments;
  MarkChanged();
}

void Line::OnFrame() {
  // The texture's shift is built into the mesh, so a moving texture needs a new mesh each frame.
  if (textureSpeed != 0) MarkChanged();
}

void Line::BuildMesh(Mesh& mesh) const {
  std::vector<Vector2> points = WithoutRepeats(m_points);
  // The curve may bring points close together again, hence the second cleaning.
  if (m_segments > 0) points = WithoutRepeats(CurveThrough(points, std::min(m_segments, MOST_SEGMENTS)));
  if (points.size() < 2 || m_width < 0.5f) return;

  Painting painting(mesh);
  const Stroke stroke(m_body.get(), m_width);
  mesh.Begin(stroke.picture.texture);
  // Whole lengths of the texture look alike, so only the fraction matters: speed 0.5 after 3
  // seconds gives 1.5 and leaves 0.5.
  const float shift = float(std::fmod(Clock::UnscaledTime() * textureSpeed, 1));
  Stroker(points, stroke, m_width, shift, painting).Paint();
  if (!m_cap) return;

  // Caps use the same painting and come last, so they appear only where the line's body isn't.
  const Stroke cap(m_cap.get(), m_width);
  mesh.Begin(cap.picture.texture);
  const size_t last = points.size() - 1;
  const Vector2 begin = (points[1] - points[0]) / (points[1] - points[0]).Length();
  const Vector2 end = (points[last] - points[last - 1]) / (points[last] - points[last - 1]).Length();
  // The way outwards is reversed at the first point, but left remains the line's left, so both
  // caps have the sprite's top on the same side.
  PaintCap(*m_cap, cap, points[0], -begin, Left(begin), m_width, painting);
  PaintCap(*m_cap, cap, points[last], end, Left(end), m_width, painting);
}
