#pragma once
// The tab of the offers that players make each other.

#include "ui/core/UIObject.h"

namespace GhostRichman {

class ActivityGhostRichman;
struct ActivityGhostRichmanSingleExchangeModel;

class ActivityGhostRichmanExchangeView : public UIItem {
public:
    ActivityGhostRichmanExchangeView();
    static bool CheckAlliance();  // only members of an alliance make offers; everybody may accept them

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshView();
    void OnClickCell(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer);
    void Accept(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer);

    const Ref<ActivityGhostRichman> mActivity;
    Ref<TableView> mOffers;
    Ref<Node> mNoOffers;
};

}  // namespace GhostRichman
