#pragma once
// The panel over the selected troop: its target, and up to three buttons.

#include "ui/core/UIObject.h"

class HudView;
class MarchQueueEntry;
class MarchTroopRender;

class MarchArmyHud : public UIItem {
public:
    enum class EnumHudButtonType { Hide = 0, ReturnHome, Dissmiss, SpeedUp, ShowTroopInfo, ShowCommander };
    struct Offer {
        std::array<EnumHudButtonType, 3> Buttons{};  // left, top, right
        const char* Title = "march_hud_target";      // empty: none
    };

    // It follows the troop's transform(), and is destroyed by the troop.
    static Ref<UIItem> Create(HudView& huds, const Ref<MarchQueueEntry>& march, Ptr<MarchTroopRender> troop);

private:
    static Offer OfferFor(const MarchQueueEntry& march);
    void OnBind(Binder& node) override;
    void ShowButtons();
    void ShowDestination();           // also hides the buttons that call it back once it is on its way home
    Ref<MarchQueueEntry> Deselect();  // closes the panel, and returns its march
    void OnClickButton(int position);

    Ref<MarchQueueEntry> mMarch;
    Callback<> mDeselect;
    Offer mOffer;
    RefList<Node> mButtons;
    RefList<AdvancedImage> mIcons;
    RefList<StyledText> mButtonTexts;
    Ref<StyledText> mPlaceTitle, mPlaceText;
};
