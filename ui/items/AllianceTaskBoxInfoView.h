#pragma once
// Lists rewards under a title, a row for each.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class AllianceTaskBoxInfoView : public UIAlertBody {
public:
    static void Open(const std::string& title, const ItemPresenterInfoList& rewards);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle;
    Ref<TableView> mRewards;
};
