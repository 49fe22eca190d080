#pragma once
// The factory during a game.

#include <optional>

#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "ui/core/UIObject.h"

class HeadSeats;

namespace Valentine2021 {

class Valentine2021Material;

// The game: orders that run out, and the bench on which they are filled.
class Valentine2021StartView : public UIItem {
public:
    Valentine2021StartView();

private:
    using Order = Valentie2021Model::Valentine2021TaskModel;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshTitleView();
    void ShowOrders();
    void ShowOrderTimes();
    void RefreshMaterialsView();
    void ShowGame();  // as it stands now, or its result
    void OnTaskCompleted(int32_t id);
    void AddMaterial(EnumValentineMaterialType kind, int32_t change);
    void OnClickCreate();

    const Ref<ActivityValentine2021> mActivity;
    Ref<HeadSeats> mSeats;
    Ref<StyledText> mLeftText, mScore;
    std::vector<Ref<StyledText>> mChocolates;
    Ref<TableView> mOrders;
    Ref<Node> mNoOrder;
    RefList<Valentine2021Material> mBench;
    Valentie2021Model::Materials mSelectedMaterials;
    std::optional<std::set<int32_t>> mShownOrders;  // their ids; none before the first look
    SerialDisposable mTicks;
};

}  // namespace Valentine2021
