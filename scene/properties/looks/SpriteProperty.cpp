/*
 * Replaces its sprite with each CreateTarget, and turns errors while cutting into a log entry and
 * a false result.
 */
#include "scene/properties/looks/SpriteProperty.h"

#include "foundation/basic/logging/CriticalEvent.h"

bool SpriteProperty::CreateTarget(Ptr<Texture> texture, int32_t startX, int32_t startY, int32_t width, int32_t height) {
    DestroyTarget();
    if (!texture) return false;
    const auto fullArea = Rect{0, 0, texture->Size().x, texture->Size().y};
    // Sprites count from the bottom: in a texture 100 high, a part 20 high that starts 10 from the
    // top begins at 70.
    const Rect part{static_cast<float>(startX),
                    fullArea.height - static_cast<float>(startY) - static_cast<float>(height),
                    static_cast<float>(width), static_cast<float>(height)};
    // A single zero is enough to choose the whole texture.
    const bool hasSize = width != 0 && height != 0;
    return Cut(texture, hasSize ? part : fullArea, "SpriteProperty.CreateTarget Failed, name:") ||
           Cut(texture, fullArea, "SpriteProperty.CreateTarget Failed 2nd, name:");
}

// Relies on DestroyTarget having emptied `target`; otherwise a failed cut would return true for
// the old sprite.
bool SpriteProperty::Cut(Ptr<Texture> texture, const Rect& part, const char* problem) {
    try {
        target = Sprite::Create(texture, part);
        target->SetName(Name);
    } catch (const std::exception& error) {
        CriticalEvent::TraceException(problem + Name, error);
    }
    return target != nullptr;
}

void SpriteProperty::DestroyTarget() {
    if (!target) return;
    Log::Info("DestroyTarget:{0}", Name);
    Destroy(std::exchange(target, nullptr));
}
