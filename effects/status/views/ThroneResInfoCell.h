#pragma once
// A buff that the king grants, or the resource that the king has chosen: how long it runs, or what granting it costs.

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
    void ShowOffices(bool showsTime);
    bool MayGrant() const;
    void OnClickBuy();

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mDescription, mOffices;
    Ref<Slider> mBar;
    Ref<CountdownLabel> mTimeLeft;
    Ref<IconNumberButton> mBuyButton;
    Ref<Node> mChooseButton;
    Ref<KingBuffModel> mBuff;
    Ref<KingdomManagerBuffInfo> mGranted;
};
