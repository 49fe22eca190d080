#pragma once
// The one bar across the top of the screen. It shows what the provider of the top view says, and reuses what it has
// made: its buttons, the gold node, the player's head and the resources; rarer items are made anew each time.

#include <map>

#include "ui/bars/UIActionProvider.h"
#include "ui/core/UIView.h"

class GameUI_ResBarItem;
class Image;
class StyledText;

class UIActionBar : public UIView {
public:
    // The items that features bring, for buttons beyond PLAYER_INFO.
    using MakeItem = Ref<UIItem> (*)();
    static void AddExpandItem(EButtonType type, MakeItem make);

    void Reset(const UIActionProvider& provider);
    void ShowTitle(const UIActionProvider::Look& look);
    void Clear();

    Ptr<UIItem> GetExpandItem(EButtonType btnType) const;
    Ptr<GameUI_ResBarItem> GetMaturial() const { return mResources; }  // none before the bar has shown it
    void CloseByButtonType(EButtonType type);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void FitScreen();

private:
    struct PooledButton {
        Ref<UIButton> button;
        bool isUsed = false;
    };
    void HideItems();
    bool ShowItems(const UIActionProvider& provider);
    Ptr<Node> ShowButton(const UIActionProvider::ActionItem& item);
    Ptr<Node> ShowExtraItem(EButtonType type);
    void ShowResources();

    Ref<Node> mBackground, mTitleGroup, mMaterialBar, mLeftAnchor, mRightAnchor;
    Ref<StyledText> mTitle, mLevel;
    Ref<Image> mIcon;
    std::vector<PooledButton> mButtons;
    std::map<EButtonType, Ref<UIItem>> mExtraItems;
    Ref<GameUI_ResBarItem> mResources;
    uint32_t mResets = 0;  // so far
};
