/*
 * Declares an item that is filled from outside: its content comes from a PlayerSystem and its red
 * dot from a flag, while the bound controls stay private.
 */
#pragma once
// The player in the top bar: picture, level and stamina.

#include "ui/core/UIObject.h"

class AdvancedImage;
class PlayerSystem;
class Slider;
class StyledText;
class UIRedPointDigital;

class UserNodeItem : public UIItem {
public:
    void SetupContent(PlayerSystem& player);
    void SetRedPoint(bool has);

protected:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnShow() override;

private:
    void OnClick();
    void UpdateRedDot();
    void ShowHead(const std::string& uid, int32_t picVer);

    Ref<Node> mHeadBackground;
    Ref<AdvancedImage> mHead;
    Ref<Slider> mStaminaBar;
    Ref<StyledText> mLevel;
    Ref<UIRedPointDigital> mRedDot;
    // Held here because a picture lasts as long as its handle.
    Disposable mHeadLoad;
};
