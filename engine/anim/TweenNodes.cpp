// The tweens that move, turn and scale nodes.

#include <algorithm>
#include <memory>

#include "engine/anim/Tween.h"
#include "engine/core/Random.h"

namespace {

// Uses a getter and a setter of the node. A tween without a node is the caller's mistake, and throws at once.
template <class T, class Get, class Set>
Ref<Tween> Glide(Ptr<Node> node, Get get, Set set, T to, double seconds) {
    // The lambdas hold a bare pointer and don't keep the node alive. The node is therefore also
    // the target, which Seek checks before it begins or shows anything.
    Node* raw = &*node;
    return Tween::To<T>(node, [=] { return (raw->*get)(); }, [=](const T& value) { (raw->*set)(value); }, to, seconds);
}

template <class Get, class Set>
Ref<Tween> GlideAxis(Ptr<Node> node, Get get, Set set, int axis, float to, double seconds) {
    Node* raw = &*node;
    return Tween::To<float>(
        node, [=] { return (raw->*get)()[axis]; },
        [=](float value) {
            // Reads the whole position anew at each step and replaces one number, so tweens on
            // different axes of a node can run side by side.
            auto position = (raw->*get)();
            position[axis] = value;
            (raw->*set)(position);
        },
        to, seconds);
}

}  // namespace

Ref<Tween> Tween::Move(Ptr<Node> node, Vector3 to, double seconds) {
    return Glide(node, &Node::Position, &Node::SetPosition, to, seconds);
}
Ref<Tween> Tween::MoveLocal(Ptr<Node> node, Vector3 to, double seconds) {
    return Glide(node, &Node::LocalPosition, &Node::SetLocalPosition, to, seconds);
}
Ref<Tween> Tween::MoveAnchored(Ptr<Node> node, Vector2 to, double seconds) {
    return Glide(node, &Node::AnchoredPosition, &Node::SetAnchoredPosition, to, seconds);
}
Ref<Tween> Tween::MoveAxis(Ptr<Node> node, int axis, float to, double seconds) {
    return GlideAxis(node, &Node::Position, &Node::SetPosition, axis, to, seconds);
}
Ref<Tween> Tween::MoveLocalAxis(Ptr<Node> node, int axis, float to, double seconds) {
    return GlideAxis(node, &Node::LocalPosition, &Node::SetLocalPosition, axis, to, seconds);
}
Ref<Tween> Tween::MoveAnchoredAxis(Ptr<Node> node, int axis, float to, double seconds) {
    return GlideAxis(node, &Node::AnchoredPosition, &Node::SetAnchoredPosition, axis, to, seconds);
}
Ref<Tween> Tween::Scale(Ptr<Node> node, Vector3 to, double seconds) {
    return Glide(node, &Node::LocalScale, &Node::SetLocalScale, to, seconds);
}

namespace {

// Goes from 0 to 1; `readStart` reads the start value.
Ref<Tween> Progress(Ptr<Node> node, double seconds, Callback<> readStart, Callback<float> show) {
    // The getter is called once, when the tween begins, which makes it the right moment to read
    // the start value: after the delay, and not when the tween is made. Later runs of a loop use
    // the same start.
    return Tween::To<float>(
        node,
        [readStart] {
            readStart();
            return 0.0f;
        },
        std::move(show), 1, seconds);
}

}  // namespace

Ref<Tween> Tween::Turn(Ptr<Node> node, Quaternion to, double seconds) {
    Node* raw = &*node;
    // Shared because two separate lambdas need it: the first writes the start rotation and the
    // second reads it at each step.
    auto from = std::make_shared<Quaternion>();
    return Progress(
        node, seconds, [=] { *from = raw->Rotation(); },
        [=](float t) { raw->SetRotation(t == 1 ? to : Quaternion::Slerp(*from, to, t)); });
}

Ref<Tween> Tween::TurnLocal(Ptr<Node> node, Vector3 toAngles, double seconds) {
    Node* raw = &*node;
    // Blends the three angles as plain numbers instead of taking the shortest way, so going from 0
    // to 720 makes two full turns.
    return To<Vector3>(
        node, [=] { return raw->LocalRotation().EulerAngles(); },
        [=](Vector3 angles) { raw->SetLocalRotation(Quaternion::Euler(angles)); }, toAngles, seconds);
}

Ref<Tween> Tween::TurnBy(Ptr<Node> node, Vector3 moreAngles, double seconds) {
    Node* raw = &*node;
    auto from = std::make_shared<Quaternion>();
    // Multiplying on the right turns about the node's own axes. The added angles grow with t: for
    // 90 degrees, a t of 0.5 adds 45 to the start rotation.
    return Progress(
        node, seconds, [=] { *from = raw->LocalRotation(); },
        [=](float t) { raw->SetLocalRotation(*from * Quaternion::Euler(moreAngles * t)); });
}

namespace {

constexpr int piecesOfACurve = 8;  // between two points

// The curve through all points (Catmull-Rom) as short straight pieces.
struct Track {
    std::vector<Vector3> places;
    // Has one entry for each place and never decreases, which the search in At relies on.
    std::vector<float> distances;  // of each place from the start, along the curve

    // Needs at least one point; Path sees to that. A single point gives a single place, and n
    // points give 1 + 8 * (n - 1).
    explicit Track(const std::vector<Vector3>& points) {
        Add(points[0]);
        for (size_t i = 0; i + 1 < points.size(); ++i) {
            // The curve between b and c also depends on their neighbours a and d. At both ends of
            // the list the missing neighbour is replaced by the end point itself.
            const Vector3 &a = points[i ? i - 1 : 0], &b = points[i], &c = points[i + 1],
                          &d = points[std::min(i + 2, points.size() - 1)];
            // Starts at 1 because t = 0 is b, which is already there. At t = 1 everything but 2c
            // cancels out, and half of that is c, so the curve meets each point.
            for (int piece = 1; piece <= piecesOfACurve; ++piece) {
                float t = static_cast<float>(piece) / piecesOfACurve;
                Add((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                     (b * 3 - a - c * 3 + d) * (t * t * t)) *
                    0.5f);
            }
        }
    }
    void Add(const Vector3& place) {
        distances.push_back(places.empty() ? 0 : distances.back() + Distance(places.back(), place));
        places.push_back(place);
    }
    Vector3 At(float share) const {
        // Goes by distance and not by point, so the speed doesn't depend on how far apart the
        // points lie.
        const float distance = distances.back() * share;
        // Finds the first place strictly beyond the distance, so the piece divided by below always
        // has a length, even when points repeat. With distances 0, 2 and 6, a share of 0.5 is 3,
        // which lies a quarter of the way from the second place to the third.
        size_t next = std::upper_bound(distances.begin(), distances.end(), distance) - distances.begin();
        // Only a share below 0 gets here, as an ease that swings back may give; from 1 on, the
        // next line answers the last place.
        if (next == 0) return places.front();
        if (next == places.size()) return places.back();
        return Lerp(places[next - 1], places[next],
                    (distance - distances[next - 1]) / (distances[next] - distances[next - 1]));
    }
};

}  // namespace

Ref<Tween> Tween::Path(Ptr<Node> node, std::vector<Vector3> points, double seconds) {
    // Without points the node is held at the place it has now.
    if (points.empty()) points.push_back(node->Position());
    Node* raw = &*node;
    // Uses Value because the start is the first point and nothing has to be read from the node.
    // The curve is worked out once, here.
    return Value<float>(node, 0, 1, seconds, [raw, track = Track(points)](float t) { raw->SetPosition(track.At(t)); });
}

Ref<Tween> Tween::Jump(Ptr<Node> node, Vector3 to, float height, double seconds) {
    Node* raw = &*node;
    auto from = std::make_shared<Vector3>();
    Ref<Tween> jump = Progress(
        node, seconds, [=] { *from = raw->Position(); },
        [=](float t) {
            Vector3 position = t == 1 ? to : LerpUnclamped(*from, to, t);
            // The factor 4t(1 - t) is 0 at both ends and 1 in the middle, so the arc adds exactly
            // the height halfway. At a height of 2, a t of 0.25 adds 1.5.
            position.y += height * 4 * t * (1 - t);
            raw->SetPosition(position);
        });
    // Replaces the default ease, so the rise and the fall take equally long.
    jump->SetEase(Ease::Linear);
    return jump;
}

Ref<Tween> Tween::Shake(Ptr<Node> node, double seconds, float strength, int swingsASecond, float randomness,
                        bool fadeOut) {
    // Each swing goes to the other side of the last one, more or less.
    int swings = std::max(static_cast<int>(std::ceil(swingsASecond * seconds)), 1);
    // Holds one place more than there are swings, with no offset at either end. Ten swings a
    // second for 0.35 seconds make 4 swings and 5 places; a single swing leaves the node where it
    // is.
    std::vector<Vector3> sides{{}};
    float degrees = Random::Range(0.0f, 360.0f);
    for (int i = 1; i < swings; ++i) {
        // With 4 swings, fading out leaves 0.75, 0.5 and 0.25 of the strength.
        float fade = fadeOut ? 1 - static_cast<float>(i) / swings : 1, radians = degrees * DegreesToRadians;
        sides.push_back(Vector3(std::cos(radians), std::sin(radians)) * (strength * fade));
        degrees += 180 + Random::Range(-randomness, randomness);
    }
    sides.push_back({});

    Node* raw = &*node;
    auto from = std::make_shared<Vector3>();
    Ref<Tween> shake = Progress(
        node, seconds, [=] { *from = raw->LocalPosition(); },
        [=](float t) {
            float swing = t * swings;
            // Kept to the last swing so that side + 1 stays within the list when t reaches 1 or an
            // ease goes beyond it.
            int side = std::min(static_cast<int>(swing), swings - 1);
            Vector3 offset = t == 1 ? Vector3() : Lerp(sides[side], sides[side + 1], swing - side);
            // Turns the offset by the node's rotation, so it shakes along its own x and y.
            raw->SetLocalPosition(*from + raw->LocalRotation() * offset);
        });
    shake->SetEase(Ease::Linear);
    return shake;
}
