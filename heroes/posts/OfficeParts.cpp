/*
 * Supplies the office views with the offices' provider, the level notice, the test before a rise,
 * and the rows and cells for effects. DetailRowsOf pairs each effect with the office's star total,
 * and the cell later turns that pair into a star item behind the value.
 */
#include "heroes/posts/OfficeParts.h"

#include "heroes/core/HeroSources.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemPresenter.h"

HeroOfficerEffectProvider& Offices() { return HeroSources::Heroes().OfficerEffectProvider; }

std::string LevelNeededFor(const HeroOfficer& office) {
    return Lang::GetString("Lord_level", office.Config->Unlock_Level);
}

bool CanRiseOrTells(const HeroOfficer& office) {
    const bool isAtOwnLevel = office.Level >= Me().Level.Value();
    if (!isAtOwnLevel && !office.IsMaxLevel()) return true;
    // The player's own level is looked at first: an office that is at this level and at its
    // highest gets the first notice.
    ToastOf(isAtOwnLevel ? 137641 : 121987);  // "An office can't rise above your own level.", "Highest level"
    return false;
}

RefList<InfoDetailsInfo> DetailRowsOf(const HeroOfficer& office, const OfficeEffectValues& effects) {
    RefList<InfoDetailsInfo> rows;
    for (const HeroOfficeEffectValue& effect : effects)
        rows.push_back(Make<OfficeEffectCellDetailModel>(effect, office.CurrentTotalStar()));
    return rows;
}

// A column asks for its size, too.
void OfficeDetailViewCell::OnInitializeComponent() { SetCardSize(Root(), GetSize()); }

std::vector<Ref<UIItem>> OfficeDetailViewCell::GetAppendItemList(Ptr<Node> parent) {
    const Ptr<OfficeEffectCellDetailModel> row = Cast<OfficeEffectCellDetailModel>(mRow);
    // Office titles and the two-value rows of the upgrade view are of other types, so they get no
    // stars.
    if (!row) return {};
    const Ref<InfoDetailsStarItem> stars = AddSubitemToNode<InfoDetailsStarItem>(parent);
    stars->SetData(row->GetStarFormat(), row->GetGrayValue());
    return {stars};
}
