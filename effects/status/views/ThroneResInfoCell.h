#pragma once
// A buff that the king grants, or the resource that he has chosen: how long it runs, or what granting it costs.

#include "ui/core/UIObject.h"

class KingBuffModel;
class KingdomManagerBuffInfo;

class ThroneResInfoCell : public UIItem {
public:
    void Binding(const Ref<KingBuffModel>& model);  // of the kingdom where he is
    void SetData(const Ref<KingBuffModel>& model, const Ref<KingdomManagerBuffInfo>& granted);

private:
    void OnBind(Binder& node) override;
    void ShowTexts();
    void ShowState();
    int64_t EndTime() const;
    int32_t WholeTime() const;
    void ShowOffices(bool runs);
    bool MayGrant() const;
    void OnClickBuy();

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLblName, mLblDesc, mLblOfficer;
    Ref<Slider> mBar;
    Ref<CountdownLabel> mTime;
    Ref<IconNumberButton> mBtnBuy;
    Ref<Node> mBtnBuyRes;
    Ref<KingBuffModel> mModel;
    Ref<KingdomManagerBuffInfo> mGranted;
};
