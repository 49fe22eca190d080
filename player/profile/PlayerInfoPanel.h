#pragma once
// The card at the top of a player's page: head, name and figures; his own bars, or what can be done about another.

#include "ui/core/UIObject.h"

class PlayerModel;
class UIRedPointDigital;

class PlayerInfoPanel : public UIItem {
public:
    static Ref<PlayerInfoPanel> AddTo(UIContainer& host, Ptr<Node> node);  // the form in use, in place of the last one

    // Called once for each panel. The skin is for his own card; 0 is the one that he wears.
    void SetData(Ptr<PlayerModel> player, bool valueClickEnable, int32_t skinId);

protected:
    bool mIsReduced = false;  // its template has only name, alliance, server and stamina

private:
    void OnBind(Binder& node) override;
    void BindFullForm(Binder& node);
    void OnDestroy() override;

    void SetSkin(int32_t skinId);
    int32_t KnownSkin(int32_t skinId) const;
    void ShowFigures();
    void FollowOwnFigures();
    int32_t ShownServer() const;
    std::string ServerText() const;
    void ShowOwnBars();
    void ShowActions();
    void ShowMilitaryRank();
    void LayOutFromRight();

    void OnClickRename();
    void OnClickCopy();
    void OnClickStamina();
    void OnClickSandCoins();
    void OnClickMilitary();
    void OnClickBlackList();
    void AddToBlackList();

    Ref<PlayerModel> mPlayerModel;
    bool mIsMySelf = false, mValueClickEnable = false;

    Ref<UIHotImage> mBackground, mOrnament, mMilitaryIcon;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<AdvancedImage> mHeadFrame, mProfessionIcon;
    Ref<StyledText> mName, mAlliance, mServer, mLevelLabel, mLevel, mHeadLevel, mPower, mProfession, mKills, mSandCoins;
    Ref<StyledText> mProfessionLabel, mSandCoinsLabel;
    Ref<StyledText> mExperience, mStamina;
    Ref<Slider> mExperienceBar, mStaminaBar;
    Ref<Node> mRows, mPen, mBars, mActions, mMilitaryPart;
    Ref<UIButton> mBlackListButton;
    Ref<StyledButton> mAllianceButton, mAddFriendButton;
    Ref<UIRedPointDigital> mRedDot;
};

class PlayerInfoPanel_V2 : public PlayerInfoPanel {
public:
    PlayerInfoPanel_V2();
};
