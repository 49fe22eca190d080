#include "towerdefence/game/ui/Tool.h"

#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace TD {

std::string Tool::GetAssetName(std::string_view path) {
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

bool Tool::IsHitUI(Vector2 screenPoint) { return !Canvas::GraphicsAt(screenPoint).empty(); }

std::vector<RayHit> Tool::ScreenHitWorldObjs(Vector2 screenPoint, Ptr<Camera> camera, uint32_t layers) {
    return camera ? Raycast::All(camera->ScreenRay(screenPoint), Raycast::Unlimited, layers) : std::vector<RayHit>();
}

Vector2 Tool::WorldToUGUIPoint(Ptr<Node> rect, const Vector3& place, Ptr<Camera> worldCamera) {
    Vector2 point;
    if (worldCamera) Canvas::LocalPoint(rect, worldCamera->WorldToScreen(place).XY(), point);
    return point;
}

std::string Tool::ConvertHMSTime(int32_t seconds) {
    return (seconds >= 86400 ? Format("{0}d ", seconds / 86400) : "") +
           Format("{0:00}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

std::string NumberExtension::ToLargeNum(double value) {
    if (!(std::abs(value) >= 1000) || std::isinf(value)) return NumberText(value);
    const std::string digits = NumberText(std::abs(value), "#");
    const size_t sign = (digits.size() - 4) / 3, whole = (digits.size() - 4) % 3 + 1;
    std::string text = (value < 0 ? "-" : "") + digits.substr(0, whole) + "." + digits[whole];
    if (sign < 4) return text + "KMBT"[sign];
    return text + static_cast<char>('A' + (sign - 4) / 26) + static_cast<char>('A' + (sign - 4) % 26);
}

}  // namespace TD
