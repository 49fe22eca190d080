/*
 * Converts points between the world, the screen and windows, changes how objects are drawn, and
 * reads and writes numbers as text. The functions keep no state between calls. Most of those that
 * take a camera answer with an empty or zero result when there is none. The parsers of number
 * lists share LeadingNumbers, except splitStringToIntArray, which keeps the place of each part.
 */
#include "towerdefence/game/ui/Tool.h"

#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/world/WorldRenderer.h"

namespace TD {
namespace {

// The numbers before the first bad part are kept: "3,4,x,5" gives 3 and 4, with one complaint in
// the log.
template <class T>
std::vector<T> LeadingNumbers(std::string_view text, char separator, const char* complaint) {
    std::vector<T> numbers;
    for (std::string_view piece : Split(text, separator)) {
        const std::optional<T> number = ParseNumber<T>(piece);
        if (!number) {
            Log::Error(complaint);
            break;
        }
        numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace

std::string Tool::GetAssetName(std::string_view path) {
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so nothing is removed. Folders
    // go first, so a dot in a folder's name can't be taken for the ending: "a.b/c.d.png" gives
    // "c.d", and "a.b/c" gives "c".
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

bool Tool::IsHitUI(Vector2 screenPoint) { return !Canvas::GraphicsAt(screenPoint).empty(); }

std::vector<RayHit> Tool::ScreenHitWorldObjs(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers) {
    return camera ? Raycast::All(camera->ScreenRay(screenPoint), Raycast::Unlimited, layers) : std::vector<RayHit>();
}

Vector2 Tool::WorldToUGUIPoint(Ptr<Node> rect, const Vector3& place, Ptr<Camera> worldCamera) {
    return worldCamera ? ScreenPointToUGUI(rect, worldCamera->WorldToScreen(place).XY()) : Vector2();
}

Vector2 Tool::ScreenPointToUGUI(Ptr<Node> rect, Vector2 screenPoint) {
    Vector2 point;
    Canvas::LocalPoint(rect, screenPoint, point);
    return point;
}

// Unlike the functions around it, this one needs a camera.
Vector3 Tool::ScreenToWorldPoint(Vector2 screenPoint, float distance, Ptr<Camera> worldCamera) {
    return worldCamera->ScreenToWorld({screenPoint.x, screenPoint.y, distance});
}

// With no camera the hit keeps its default values, and ScreenHitWorldPos then returns the point of
// that.
RayHit Tool::MouseHitWorldObj(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers) {
    RayHit hit;
    if (camera) Raycast::Nearest(camera->ScreenRay(screenPoint), hit, Raycast::Unlimited, layers);
    return hit;
}

// The search starts above the child, so a node isn't its own parent. It ends at the root with
// null, which also makes the answer false for a null parent or child.
bool Tool::IsParent(Ptr<Node> parent, Ptr<Node> child) {
    Ptr<Node> above = child ? child->Parent() : nullptr;
    while (above && above != parent) above = above->Parent();
    return above != nullptr;
}

Vector2 Tool::UGUIToScreenPoint(Ptr<Node> rect, Vector2 local) {
    Ptr<Canvas> canvas = Canvas::Of(rect);
    Ptr<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
    // On a canvas without a camera, world coordinates are used as screen coordinates directly.
    return (camera ? camera->WorldToScreen(rect->WorldPoint(local)) : rect->WorldPoint(local)).XY();
}

void Tool::SetObjectVisible(Ptr<Node> object, bool visible) {
    for (const Ref<WorldRenderer>& renderer : object->GetAllBelow<WorldRenderer>()) renderer->SetEnabled(visible);
}

// The colour is read back first, so that red, green and blue stay as they are. A negative alpha
// becomes 0; there is no upper limit.
void Tool::SetObjectAlpha(Ptr<Node> object, float alpha) {
    for (const Ref<WorldRenderer>& renderer : object->GetAllBelow<WorldRenderer>())
        for (const Ref<Material>& material : renderer->OwnMaterials())
            if (material)
                material->SetColor("_Color",
                                   material->GetColor("_Color", {1, 1, 1, 1}).WithAlpha(std::max(alpha, 0.0f)));
}

Vector3 Tool::ConvertToRelatedCoord(float yaw, float h, float v) {
    return Quaternion::AngleAxis(yaw, Vector3::Up) * Vector3(h, 0, v);
}

// Centres 5 apart with bounds of 1 and 2 leave 2. Overlapping ones give 0, not a negative
// distance.
float Tool::DistanceWithBound(const Vector3& a, float boundA, const Vector3& b, float boundB) {
    return std::max(Distance(a, b) - boundA - boundB, 0.0f);
}

// The four weights add up to 1: t = 0 gives a, t = 1 gives d, and t = 0.5 gives (a + 3b + 3c + d)
// / 8. Call it once for each coordinate.
float Tool::bezierat(float a, float b, float c, float d, float t) {
    const float rest = 1 - t;
    return rest * rest * rest * a + 3 * t * rest * rest * b + 3 * t * t * rest * c + t * t * t * d;
}

// With one decimal, 1.25 becomes 12.5, is rounded to 12 and ends as 1.2. Negative decimals count
// as 0.
std::string Tool::ConvertFloatString(float num, int32_t decimals) {
    const auto scale = static_cast<float>(std::pow(10, std::max(decimals, 0)));
    return NumberText(std::nearbyint(num * scale) / scale);
}

// The result has one number for each part, so positions stay meaningful: "1,x,3" gives 1, 0, 3. An
// empty text gives an empty list and no error.
std::vector<int32_t> Tool::splitStringToIntArray(std::string_view text, char separator) {
    std::vector<int32_t> numbers;
    if (text.empty()) return numbers;
    for (std::string_view piece : Split(text, separator)) {
        const std::optional<int32_t> number = ParseNumber<int32_t>(piece);
        if (!number) Log::Error("A text is no number");
        numbers.push_back(number.value_or(0));
    }
    return numbers;
}

std::vector<int32_t> Tool::ParseInts(std::string_view text, char separator) {
    return LeadingNumbers<int32_t>(
        text, separator, text.empty() ? "ParseInts str is null or empty" : "ParseInts error,datas[i] is not a number");
}

std::vector<std::string> Tool::ParseStrings(std::string_view text, char separator) {
    if (text.empty()) return {};
    const std::vector<std::string_view> pieces = Split(text, separator);
    // The pieces are views into the text; the strings made here are copies that may outlive it.
    return {pieces.begin(), pieces.end()};
}

std::vector<float> Tool::ParseFloats(std::string_view text, char separator) {
    return LeadingNumbers<float>(text, separator, "ParseFloats error,datas[i] is not a float number");
}

Vector3 Tool::ParseVector3(std::string_view text, char separator) {
    const std::vector<float> parts = ParseFloats(text, separator);
    // "1,2,x" leaves two numbers and gives zero, as does "1,2,3,4" with its four.
    return parts.size() == 3 ? Vector3(parts[0], parts[1], parts[2]) : Vector3();
}

// 90065 seconds give "1d 01:01:05". The hours wrap at 24 even when the day isn't shown, so the
// same time then reads "01:01:05".
std::string Tool::ConvertHMSTime(int64_t seconds, bool showDay) {
    return (showDay && seconds >= 86400 ? Format("{0}d ", seconds / 86400) : "") +
           Format("{0:00}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

std::string NumberExtension::ToLargeNum(double value) {
    // The comparison is negated so that NaN, for which it fails, is printed here too and doesn't
    // reach the counting of digits.
    if (!(std::abs(value) >= 1000) || std::isinf(value)) return NumberText(value);
    const std::string digits = NumberText(std::abs(value), "#");  // at least four
    // Every three digits beyond the fourth move on by one suffix. 34567890 has eight digits:
    // suffix 1 is M, two digits are whole, and the text is 34.5M.
    const size_t suffix = (digits.size() - 4) / 3, wholeDigits = (digits.size() - 4) % 3 + 1;
    std::string text = (value < 0 ? "-" : "") + digits.substr(0, wholeDigits) + "." + digits[wholeDigits];
    if (suffix < 4) return text + "KMBT"[suffix];
    // Sixteen digits are the first to get here, with AA. The largest double has 309 digits and
    // gives pair 97, or DT, so two letters are enough.
    const size_t pair = suffix - 4;  // AA, AB, and so on
    return text + static_cast<char>('A' + pair / 26) + static_cast<char>('A' + pair % 26);
}

}  // namespace TD
