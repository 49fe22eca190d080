/*
 * Declares the picker, which is opened through Open and reports its choice through a callback.
 */
#pragma once
// Chooses a plane for one of the two places.

#include "ui/bars/UIActionBarBaseView.h"

class AirplaneInfo;

namespace AirTransfer {

class ActivityAirTransferActivity;
// Declared without its values, which is enough for a member and a parameter; the code that names
// Grown or Other includes the activity's header.
enum class Place;

class ActivityAirTransferSelectView : public UIActionBarBaseView {
public:
    ActivityAirTransferSelectView();
    static void Open(Place place, Callback<Ref<AirplaneInfo>> onChosen);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnUpdateList();
    void OnClickPlane(const Ref<AirplaneInfo>& plane);
    bool CheckPlane(const Ref<AirplaneInfo>& plane) const;  // shows why not

    const Ref<ActivityAirTransferActivity> mActivity;
    // Starts as the value 0, which is Grown, until Open sets it.
    Place mPlace{};
    Callback<Ref<AirplaneInfo>> mOnChosen;
    Ref<TableView> mPlanes;
    Ref<Node> mEmptyHint;
};

}  // namespace AirTransfer
