#pragma once
// Provides the contents for the page of a building on the map, which asks once a second. Each kind of building has its
// own adapter (worldmap/territory/TerritoryDetailAdapters.h).

#include "engine/core/Callback.h"
#include "ui/display/ModelImage.h"
#include "ui/style/StyleIds.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

class AllianceWeaponAreaDetailViewAdapter : public Counted {
public:
    struct Line {
        std::string Caption;
        std::string Value;  // empty: the line isn't shown
    };
    using TipType = AreaMarchTeamMemberModel::TipType;

    virtual Ref<BaseTileModel> GetModel() const = 0;
    virtual ModelImage::Model Get3DModel() const = 0;
    virtual std::string GetTitle() const = 0;
    virtual std::string GetStatText() const { return ""; }
    virtual EnumTextStyleColorOverride GetStatTextStyleEnum() const { return EnumTextStyleColorOverride::None; }
    virtual Line GetDefLine() const { return {}; }
    virtual Line GetTimeLine() const { return {}; }
    virtual std::vector<Line> GetTroopLines() const { return {}; }
    virtual std::string GetTipsLableText() const { return ""; }

    // ---- the troops that stand there ----
    virtual int32_t GetMaxPlayerCount() const;
    virtual bool ShowTableView() const { return true; }                // whether free places of the garrison get a row
    virtual TipType GetMarchTipText() const { return TipType::None; }  // what a free place invites to
    virtual bool CanDismiss() const;                                   // the player may send others home

    // ---- buttons ----
    virtual Callback<> GetHelpBtnCallback() const { return nullptr; }  // without one, its button is hidden
    virtual int32_t GetHelpLinkId() const { return 45220; }            // what the help of the top bar explains
    virtual std::string GetButtonLabelText() const { return ""; }      // of the withdraw button
    virtual Callback<> GetWithDrawBtnCallback() { return nullptr; }    // without one, its button is disabled
};
