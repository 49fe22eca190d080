#pragma once
// The card of a gem, here and wherever items are shown; and a row that tells an effect.

#include "player/profession/gems/AgentGemInfo.h"
#include "ui/items/ItemPresenter.h"
#include "ui/items/SimpleCard.h"

class AgentGemPresentCell : public UIItem, public IPresenterContextView {
public:
    Ptr<AgentGemInfo> Context() const { return mGem; }
    bool EnableLongPress = false;                                      // it tells what the gem is; nothing sets it yet
    void AddTouchHandle(Callback<Ptr<AgentGemPresentCell>> callBack);  // of a tap
    void Binding(const Ref<AgentGemInfo>& gem) { SetContext(gem); }    // none: an empty card
    void SetSelected(bool isSelected) { mSelectedMark->SetActive(isSelected); }
    void SetCardStyle(EnumSimpleCardStyle style);

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override;
    void SetGray(bool gray) override;
    void TakePresenterStyle(EnumPresenterStyle style) override { ConvertCardStyle<EnumSimpleCardStyle>(*this, style); }

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mCardBackground, mQualityBackground;
    Ref<UIHotImage> mIcon;
    Ref<Node> mLevelPart, mAmount, mSelectedMark;  // nothing shows the amount yet
    Ref<StyledText> mLevel;
    Ref<UGUIEventLongPress> mLongPress;
    Callback<Ptr<AgentGemPresentCell>> mOnClick;
    Ref<AgentGemInfo> mGem;
};

class AgentGemAtrrCell : public UIItem {
public:
    void ShowView(const std::string& name, const std::string& value);
    void ShowEffect(GameEffect effect, float value);
    void ShowLv(const std::string& level);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLevelText, mName, mEffectValue;
};
