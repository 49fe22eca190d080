#pragma once
// The reports of his battles, and the random events.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace ToyAdventure {

class ActivityToyAdventure;

class ToyAdventureReportView : public UIActionBarBaseView {
public:
    ToyAdventureReportView();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<ActivityToyAdventure> mActivity;
    Ref<Node> mNoReports;
    Ref<TableView> mReports;
};

// The random events that struck the adventure.
class ToyAdventureBuffView : public UIAlertBody {
public:
    ToyAdventureBuffView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<ActivityToyAdventure> mActivity;
    Ref<TableView> mEvents;
    Ref<Node> mNoEvents;
};

}  // namespace ToyAdventure
