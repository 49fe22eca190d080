/*
 * Fills the small cells of the decoration window: decorations, category tabs, colour swatches and
 * effect rows. Binding() first resets a decoration's cell, then fills in what its category and
 * unlock state allow, and lastly subscribes to ownership so that the greying follows it. The
 * helpers for time and picture read mDecoration, so it has to be set before they run. Images whose
 * sprite name is empty are switched off instead of loaded.
 */
#include "player/decorations/views/IndividuationCells.h"

#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/PresentationTables.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "settings/LorddetailsConfigSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace {

void ShowSpriteOrNothing(Ptr<AdvancedImage> image, std::string_view sprite) {
    image->SetActive(!sprite.empty());
    if (!sprite.empty()) image->SetSprite(SpriteCollectionManager::GetSprite(std::string(sprite)));
}

}  // namespace

// Each need is a pair of an item id and the count required.
void ShowNeedItems(UIContainer& view, Ptr<Node> node, const PersonalDecoInfo& badge) {
    view.ShowItems<ItemCardWithNumber>(node, badge.NeededItems(), [](ItemCardWithNumber& card, const auto& need) {
        card.SetContext(Bag().EnsureGetItemById(need.first));
        card.SetConditionNumber(need.second);
    });
}

void DecoPicture::OnBind(Binder& node) { node("Back", mBack)("Icon", mIcon)("Icon2", mSecondIcon); }

void DecoPicture::ShowDecoration(const PersonalDecoInfo& info) {
    ShowSpriteOrNothing(mBack, info.DisplayPicName());
    // Only a chat bubble uses Pic_Icon. For other types the empty name switches the icon off,
    // which also clears what an earlier bubble left there.
    ShowSpriteOrNothing(mIcon, info.Type == EnumPersonalCategory::ChatBubble ? info.Config->Pic_Icon : "");
    ShowSpriteOrNothing(mSecondIcon, info.Config->Pic_2);
}

// ---- a decoration ----

void IndividuationCell::OnBind(Binder& node) {
    // The decoration is read when the tap comes, so this one handler serves whichever decoration
    // is bound by then.
    node("mBg", mBackground, [this] { ClickCallback(mDecoration); });
    node("mIcon", mIcon)("mCity", mCity)("mPicture", mPicture)("mLock", mLock);
    node("mLblName", mName)("mLblTime", mTimeLeft);
}

// An unselected background is faded, not hidden, because the same node takes the taps.
void IndividuationCell::SetSelected(bool isSelected) { mBackground->SetColor({1, 1, 1, isSelected ? 1 : 0.3f}); }

void IndividuationCell::Binding(const Ref<PersonalDecoInfo>& info) {
    const PersonalDecoProvider& provider = Systems().Player()->PersonalDecoProvider();
    mDecoration = info;
    // The helpers below only turn parts on, and a secret decoration skips them altogether. Without
    // these resets a reused cell would keep the former decoration's time, model or picture.
    mTimeLeft->SetText("");
    mCity->Clear();
    mPicture->Hide();
    mIcon->SetActive(false);
    mLock->SetActive(!provider.IsUnlock(*info));
    // There are three cases: an unlocked decoration shows everything, a pre-unlocked one shows its
    // name and picture together with the lock, and any other shows only the lock and the "locked"
    // text.
    const bool isSecret = !provider.IsUnlock(*info) && !provider.IsPreUnlock(*info);
    mName->SetText(isSecret ? Lang::GetString("locked") : info->DisplayName());
    if (!isSecret) {
        ShowTime();
        ShowPicture();
    }
    const auto showOwned = [this](bool have) {
        for (Ptr<Node> part : {mBackground->GetNode(), mIcon->GetNode(), mCity->Root()})
            ImageExtension::SetGrayForUI(part, !have);
        ImageExtension::SetGrayForChildren(mPicture->Root(), !have);
    };
    // Tied to the binding, so that a cell reused for another decoration no longer follows this
    // one.
    info->Have.Subscribe({this, showOwned}).AddTo(WhileBound());
}

void IndividuationCell::ShowTime() {
    const PersonalDecoInfo& info = *mDecoration;
    // Categories after Nameplate are never asked for a default id.
    const bool isPlain =
        info.Type <= EnumPersonalCategory::Nameplate && info.Id == PersonalDecoProvider::DefaultId(info.Type);
    // The order of these checks decides the text: nothing if it is not owned or is the default, a
    // countdown if it is limited, "forever" if it has no second level, and otherwise its level,
    // kept current by the subscription.
    if (!info.Have.Value() || isPlain) return;
    if (!info.IsForever()) return ShowTimeLeft();
    if (info.Config->Max_Level < 2) return mTimeLeft->SetText(Lang::GetString("forever"));
    const auto showLevel = [this](int32_t level) { mTimeLeft->SetText(Format("Lv.{0}", level)); };
    info.Level.Subscribe({this, showLevel}).AddTo(WhileBound());
}

void IndividuationCell::ShowTimeLeft() {
    // The due second itself counts as expired: due at 1000 and now 1000 runs out at once, without
    // a countdown. Binding() has already blanked the label in that case, whereas onExpired has to
    // clear the countdown's text itself.
    if (TimeHelper::GetWorldTimestampInSec() >= mDecoration->DueTimeSeconds) return mDecoration->RunOut();
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    const auto onExpired = [this] {
        mDecoration->RunOut();
        mTimeLeft->SetText("");
    };
    mTimeLeft->Until(mDecoration->DueTimeSeconds, {this, onExpired});
}

void IndividuationCell::ShowPicture() {
    using enum EnumPersonalCategory;
    const PersonalDecoInfo& info = *mDecoration;
    const std::string picture = info.DisplayPicName();
    // This holds for a city skin too: its model is found by id, yet it is shown only if the skin
    // has a picture name.
    if (picture.empty()) return;
    if (info.Type == HQSkin) {
        mCity->ShowSkin(info.Id, BaseLevel(), HQSkin3DView::Place::Cell);
    } else if (info.Type == ChatBubble || info.Type == Nameplate) {
        mPicture->Show();
        mPicture->ShowDecoration(info);
    } else {
        // The plain frame's own picture is empty.
        ShowSpriteOrNothing(mIcon, info.Type == ChatHead && picture == "0black" ? "F_wupinK" : picture);
    }
}

// ---- a category, a colour, an effect ----

void IndividuationTopCell::OnBind(Binder& node) {
    node("mSelect", mSelectedMark)("mIcon", mIcon)("mLblName", mName);
    node("mTouch", [this] { ClickCallback(); });
}

void IndividuationTopCell::ShowView(const IndividuationTopModel& category, bool isSelected) {
    mSelectedMark->SetActive(isSelected);
    ShowSpriteOrNothing(mIcon, Icon_CnConfig::GetSpriteName(category.Icon));
    mName->SetText(Lang::GetString(category.Name));
}

void IndividuationColorBtnCell::OnBind(Binder& node) {
    node("mSelect", mSelectedMark);
    node("mSwatch", mSwatch, [this] { ClickCallback(); });
}

void IndividuationColorBtnCell::ShowView(const PersonalDecoInfo& info, bool isSelected) {
    ShowSpriteOrNothing(mSwatch, info.Config->Color);
    mSelectedMark->SetActive(isSelected);
}

void IndividuationEffectCell::OnBind(Binder& node) {
    node("mBg", mBackground)("mLblName", mName)("mLblValue", mValue);
    node("mBtnHelp", mHelpButton, &IndividuationEffectCell::OnClickHelp);
}

void IndividuationEffectCell::ShowView(int32_t effectId, float effectValue, int index) {
    mEffectId = effectId;
    // Every second row, from the first on, has a background, which stripes the list.
    mBackground->SetActive(index % 2 == 0);
    mHelpButton->SetActive(bool(LorddetailsConfigSpec::GetLorddetail(effectId)));
    for (Ptr<StyledText> label : {mName, mValue}) label->SetStyle(TextStyleEnum::KEL_White_G2_Normal_);
    const auto effect = Game_EffectConfig::GetDataById(effectId);
    mName->SetText(effect ? Lang::GetString(effect->Name) : "");
    // Show 1 marks a plain number, so 12 becomes "+12"; otherwise 2.5 becomes "+2.5%". An effect
    // missing from the table is written as a percentage beside an empty name.
    mValue->SetText(effect && effect->Show == 1 ? Format("+{0:F0}", effectValue) : Format("+{0:F1}%", effectValue));
}

void IndividuationEffectCell::OnClickHelp() {
    if (const auto row = LorddetailsConfigSpec::GetLorddetail(mEffectId))
        GameHelpSpec::ShowHelpTips(Lang::GetString(row->Detail));
}
