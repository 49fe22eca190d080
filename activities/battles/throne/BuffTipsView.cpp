/*
 * Opens an alert with the icon, name and description that StatusConfig holds for a buff.
 */
#include "activities/battles/throne/BuffTipsView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"

namespace Throne {

void BuffTipsView::Open(int32_t buffID) {
    const auto status = StatusConfig::GetDataById(buffID);
    // Tested before the alert is opened, so an unknown ID doesn't leave an empty one on the
    // screen.
    if (!status) return;
    // An effect of "7;15" gives "7" and "15", and the name is formatted with "15". Without a
    // second part it gets an empty text.
    const std::vector<std::string_view> effect = Split(status->Effect, ';');  // and its value, for the name
    const Ref<BuffTipsView> view = OpenAlert<BuffTipsView>();
    view->mIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(status->Icon)));
    view->mTitle->SetText(Lang::GetString(status->Name, effect.size() > 1 ? effect[1] : ""));
    view->mDescription->SetText(Lang::GetString(status->Description));
}

void BuffTipsView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("Body/mIcon", mIcon);
    node("Body/mLblDesc", mDescription);
}

}  // namespace Throne
