#pragma once
// What the views of offices share: the effects of an office as rows, and its needs.

#include "heroes/core/posts/HeroOfficer.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/style/Amounts.h"

class HeroOfficerEffectProvider;

HeroOfficerEffectProvider& Offices();
std::string LevelNeededFor(const HeroOfficer& office);
bool CanRiseOrTells(const HeroOfficer& office);  // if it can't rise, a notice says why

// ---- rows of effects ----

struct OfficeEffectCellModel : InfoDetailsInfo, IDetailsIcon, IDetailsGrayValue, IDetailsDefaultTextureBG {
    OfficeEffectCellModel(const HeroOfficeEffectValue& effect, int32_t stars) : Effect(effect), OfficerStar(stars) {}

    std::string GetDetailsStr() const override { return Effect.Name; }
    std::string GetIconStr() const override { return Effect.Icon; }
    bool GetGrayValue() const override { return LacksStars() || !Effect.IsActived; }
    bool LacksStars() const { return OfficerStar < Effect.ActivedStar; }
    std::string GetStarFormat() const { return HeldOfNeeded(OfficerStar, Effect.ActivedStar); }

    HeroOfficeEffectValue Effect;
    int32_t OfficerStar;
};

struct OfficeEffectCellDetailModel : OfficeEffectCellModel, IDetailsOneValue {
    using OfficeEffectCellModel::OfficeEffectCellModel;
    std::string GetValueStr() const override { return Effect.FormatValue; }
};

RefList<InfoDetailsInfo> DetailRowsOf(const HeroOfficer& office, const OfficeEffectValues& effects);

// A row with one value shows the needed stars behind it.
class OfficeDetailViewCell : public InfoDetailCell, public IDetailsAppendItem {
public:
    void OnInitializeComponent() override;
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override;
};
