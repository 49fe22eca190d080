#pragma once
// What a tap on an alliance's building opens.

#include "worldmap/popups/TileDetailView.h"
#include "worldmap/territory/TerritoryTiles.h"

// The base of all three pop-ups. It shows the building's title, and its defence or what a mine still holds.
class AllianceBuildingTileView : public TileDetailView {
protected:
    void OnBind(Binder& node) override;

    void ShowBuilding(const Ref<AllianceBuildingTileModel>& building);
    virtual void ResetButtons() = 0;
    template <class Adapter, class Building>
    void AddDetailsButton(const Ref<Building>& building);  // opens its page, whose contents the adapter has
    void ShowAllianceMark();

private:
    void ShowDetail();
    void ShowInfoLine();

    Ref<AllianceBuildingTileModel> mBuilding;
    Ref<StyledText> mInfoTitle, mInfoValue;  // a super weapon has none
};

class AllianceAreaTileView : public AllianceBuildingTileView {
public:
    static void Open(const Ref<AllianceAreaTileModel>& model);

private:
    void ResetButtons() override;
    bool IsTakenByAnAlly() const;
    void AddButtonsOfMember();
    void Garrison();

    Ref<AllianceAreaTileModel> mFortress;
};

class AllianceAreaMineTileView : public AllianceBuildingTileView {
public:
    static void Open(const Ref<AllianceAreaMineTileModel>& model);

private:
    void ResetButtons() override;
    bool CheckCityLevel() const;  // false if his city is too small for a mine, which he is told
    void Gather();
    void ShowEffects();

    Ref<AllianceAreaMineTileModel> mMine;
};

class AllianceWeaponTileView : public AllianceBuildingTileView {
public:
    static void Open(const Ref<AllianceWeaponTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ResetButtons() override;
    void Charge();

    Ref<AllianceWeaponTileModel> mWeapon;
    Ref<Node> mInfoViewHolder;
};
