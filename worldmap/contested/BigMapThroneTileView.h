#pragma once
// What a tap on a building opens that is fought for: its holder, and the buttons that fit. A new kind is
//
//   ShowTile(model, name);
//   ResetButtons(showInfo, [&] {
//       AddInfo(showInfo);
//       if (isBattle) AddWarButtons(model->TileOwnerType, false);
//   });
//
// and has buttons of its own by AddAction (TileDetailView.h).

#include "worldmap/popups/TileDetailView.h"

class BigMapThroneTileView : public TileDetailView {
public:
    BigMapThroneTileView() : TileDetailView("bigmapthronetileview") {}

protected:
    void OnBind(Binder& node) override;

    // Its name, its place to share, and who holds it.
    void ShowTile(const Ref<HaveOwnerTileModel>& model, const std::string& title);
    // On the player's own battle field `addButtons` says what there is to do; elsewhere there is only the info,
    // if it has one.
    void ResetButtons(Callback<> showInfo, Callback<> addButtons);
    void AddInfo(Callback<> showInfo);  // closes the pop-up, too
    void AddAttack();                   // alone, or together
    void AddReinforcement();            // likewise
    // The buttons for a building held by himself, an ally, an enemy or nobody. Scouting an empty one needs canScoutEmpty.
    void AddWarButtons(EnumTileOwnerType owner, bool canScoutEmpty);

    Ref<Node> _InfosRect;
    Ref<StyledText> _PlayerTitleText, _PlayerNameText, _AllianceTitleText, _AllianceNameText;

private:
    void FollowTile(const Ref<HaveOwnerTileModel>& model);
};
