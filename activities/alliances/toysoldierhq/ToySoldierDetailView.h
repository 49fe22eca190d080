#pragma once
// The players on a point of the toy soldiers' battlefield. A row unfolds to show heroes and soldiers, which are
// requested only then.

#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "ui/bars/UIActionBarBaseView.h"

class ToySoldierDetailView : public UIActionBarBaseView {
public:
    static void Open(const Ref<ToySoliderHqBaseTileModel>& point);

private:
    void ShowView(const Ref<ToySoliderHqBaseTileModel>& point);
    void OnBind(Binder& node) override;
    bool IsOwnPoint() const;  // his troops stand there, too
    void ShowOccupants();
    void OnClickOccupant(const Ref<ToySoldierInfoModel>& occupant, int row);

    int64_t mLocationId = 0;
    std::string mOpenUid;  // the player whose row is unfolded
    Ref<StyledText> mNobody;
    Ref<TableView> mOccupants;
};
