#pragma once
// What a tap on an alliance's building opens.

#include "worldmap/popups/TileDetailView.h"
#include "worldmap/territory/TerritoryTiles.h"

// Its title, and a number that follows its state: its defence, or what a mine holds.
class AllianceBuildingTileView : public TileDetailView {
protected:
    void OnBind(Binder& node) override;

    void ShowView(const Ref<AllianceBuildingTileModel>& building);
    virtual void ResetButtons() = 0;
    void ShowAllianceMark();
    static void PlayResourceSound(EnumWorldResourceType type);  // of a mine

private:
    void OnRecieveDetailModel();
    void Update();

    Ref<AllianceBuildingTileModel> mBuilding;
    Ref<StyledText> mInfoLabel, mInfoValue;  // a super weapon has none
};

class AllianceAreaTileView : public AllianceBuildingTileView {
public:
    static void Open(const Ref<AllianceAreaTileModel>& model);

private:
    void ResetButtons() override;
    void AddButtonsOfMember();
    void Garrison();

    Ref<AllianceAreaTileModel> mModel;
};

class AllianceAreaMineTileView : public AllianceBuildingTileView {
public:
    static void Open(const Ref<AllianceAreaMineTileModel>& model);

private:
    void ResetButtons() override;
    bool CheckCityLevel() const;  // tells him when it isn't
    void CallbackGather();
    void CallbackFunction();

    Ref<AllianceAreaMineTileModel> mModel;
};

class AllianceWeaponTileView : public AllianceBuildingTileView {
public:
    static void Open(const Ref<AllianceWeaponTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ResetButtons() override;
    void CallbackWeaponCharge();

    Ref<AllianceWeaponTileModel> mModel;
    Ref<Node> mInfoViewHolder;
};
