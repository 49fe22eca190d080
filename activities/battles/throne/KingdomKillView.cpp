#include "activities/battles/throne/KingdomKillView.h"

#include "activities/framework/ActivityTypes.h"
#include "ui/ViewParts.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace Throne {

void KingdomKillView::Open() { OpenAlert<KingdomKillView>(); }

void KingdomKillView::OnBind(Binder& node) { node("mLblDesc{0}", mDescriptions, 2); }

void KingdomKillView::OnInitializeComponent() {
    // The template explains "Kingdom Raid". "War of the Four Kingdoms" has other rules.
    if (!Systems().WorldMap()->CrossServerController().IsCrossServerActivityOpen(
            EnumActivityEventType::KEventTypeFourKing))
        return;
    mDescriptions[0]->SetText(Lang::GetString("Qunxiongzhengba_25"));  // "You can attack the commanders of the..."
    mDescriptions[1]->SetText(Lang::GetString("Qunxiongzhengba_26"));  // "Every stronghold that you hold earns..."
}

}  // namespace Throne
