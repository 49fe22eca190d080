#pragma once
// Explains one effect, and lists its value at each level: of a robot's weapon, or of an awake skill.

#include "engine/core/OrderedMap.h"
#include "ui/alerts/UIAlertBody.h"

class CrazyRobotWeaponEffectInfoAlert : public UIAlertBody {
public:
    void SetData(const std::string& title, const std::string& content, const std::string& icon,
                 const OrderedMap<int32_t, std::string>& values);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle, mDescription;
    Ref<UIHotImage> mIcon;
    Ref<Node> mEffects;
};
