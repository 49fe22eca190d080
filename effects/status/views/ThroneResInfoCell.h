#pragma once
// A buff that the king grants, or the resource that he has chosen: how long it runs, or what granting it costs.

#include "ui/core/UIObject.h"

class KingBuffModel;

class ThroneResInfoCell : public UIItem {
public:
    ThroneResInfoCell();
    ~ThroneResInfoCell() override;

    void Binding(const Ref<KingBuffModel>& model) { SetData(model); }
    void SetData(const Ref<KingBuffModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowTexts();
    void ShowState();
    void ShowOffices(bool runs);
    bool MayGrant() const;
    void BtnBuyClicked();

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLblName, mLblDesc, mLblOfficer;
    Ref<Slider> mBar;
    Ref<CountdownLabel> mTime;
    Ref<IconNumberButton> mBtnBuy;
    Ref<Node> mBtnBuyRes;
    Ref<KingBuffModel> mModel;
};
