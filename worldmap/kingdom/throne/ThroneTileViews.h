#pragma once
// What a tap on a throne opens. Other buildings that players fight for have the same frame, and derive from it.

#include "worldmap/kingdom/throne/ThroneTiles.h"
#include "worldmap/popups/TileDetailView.h"

class BigMapThroneTileView : public TileDetailView {
public:
    BigMapThroneTileView() : TileDetailView("bigmapthronetileview") {}

protected:
    void OnBind(Binder& node) override;

    // Its name, its place to share, and who holds it.
    void ShowTile(const Ref<HaveOwnerTileModel>& model, const std::string& title);
    // On the player's own battle field `addButtons` says what there is to do; elsewhere there is only the info.
    void ResetButtons(Callback<> showInfo, Callback<> addButtons);
    void ResetButtons(const ThroneCalendar& calendar, EnumTileOwnerType owner, Callback<> showInfo);
    void AddInfo(Callback<> showInfo);  // closes the pop-up, too
    // For a building that is fought for, by who holds it. Where nobody does, there may be nobody to scout.
    void AddWarButtons(EnumTileOwnerType owner, bool canScoutEmpty);

    Ref<Node> _InfosRect;
    Ref<StyledText> _PlayerTitleText, _PlayerNameText, _AllianceTitleText, _AllianceNameText;
};

class BigMapBigThroneView : public BigMapThroneTileView {
public:
    static void Open(const Ref<BigThroneTileModel>& model);
};

class BigMapTrebuchetView : public BigMapThroneTileView {
public:
    static void Open(const Ref<TrebuchetTileModel>& model);
};

class BigMapSmallThroneView : public BigMapThroneTileView {
public:
    static void Open(const Ref<SmallThroneTileModel>& model);
};

// Before the throne opens, a tap tells when it does.
class BigThroneWarNotice : public UIAlertBody {
public:
    BigThroneWarNotice() { SetAsset("bigmapview"); }
    static void Open() { OpenAlert<BigThroneWarNotice>(); }
};
