#pragma once
// The page of the free move: his own kingdom, those that he may move to, and the price.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace FreeMigration {

class FreeMigrationActivity;
class FreeMigrationServerCell;

class FreeMigrationView : public UIItem {
public:
    FreeMigrationView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowPrice();
    void ChooseServer(int32_t server);
    void OnClickConfirm();

    const Ref<FreeMigrationActivity> mActivity;
    int32_t mChosenServer = -1;  // the kingdom that he has chosen
    // The kingdom whose price is known. If he chooses another one, the button first asks for its price.
    int32_t mPricedServer = -1;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<FreeMigrationServerCell> mSelf;
    Ref<TableView> mServers;
    Ref<Node> mLeftButton, mRightButton;
    Ref<StyledText> mPrice;
    Ref<UIHotImage> mPriceIcon;
};

}  // namespace FreeMigration
