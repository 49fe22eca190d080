#pragma once
// The page of the first king's event: the time left until it begins, then the way to the throne.

#include "ui/core/UIObject.h"

namespace FirstKing {

class FirstKingActivity;

class ActivityFirstKingView : public UIItem {
public:
    ActivityFirstKingView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<FirstKingActivity> mActivity;
    Ref<StyledText> mTitle;
    Ref<Node> mContent;
};

}  // namespace FirstKing
