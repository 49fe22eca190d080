#pragma once
// The pop-up of a contested building: its holder, and buttons for what the player can do. A new kind calls
//
//   ShowTile(model, name);
//   ResetButtons(showInfo, [&] {
//       AddInfo(showInfo);
//       if (isBattle) AddWarButtons(model->TileOwnerType, false);
//   });
//
// and adds buttons of its own with AddAction (TileDetailView.h).

#include "worldmap/popups/TileDetailView.h"

class BigMapThroneTileView : public TileDetailView {
public:
    BigMapThroneTileView() { SetAsset("bigmapview/prefab/tileview/bigmapthronetileview.assetbundle"); }

protected:
    void OnBind(Binder& node) override;

    // Shows the building's name, its place to share, and who holds it.
    void ShowTile(const Ref<HaveOwnerTileModel>& model, const std::string& title);
    // On the player's own battle field, `addButtons` adds the buttons; elsewhere there is only "Info", if `showInfo` is
    // given.
    void ResetButtons(Callback<> showInfo, Callback<> addButtons);
    void AddInfo(Callback<> showInfo);  // its button closes the pop-up, too
    void AddAttack();                   // buttons to attack it, alone or with a rally
    void AddReinforcement();            // buttons to reinforce it, alone or with a rally
    // The buttons for a building held by the player, an ally, an enemy or nobody.
    void AddWarButtons(EnumTileOwnerType owner, bool canScoutEmpty);

    Ref<Node> mDetails;
    Ref<StyledText> mPlayerTitleText, mPlayerNameText, mAllianceTitleText, mAllianceNameText;

private:
    void FollowTile(const Ref<HaveOwnerTileModel>& model);
};
