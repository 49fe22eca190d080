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

void ShowNeedItems(UIContainer& view, Ptr<Node> node, const PersonalDecoInfo& badge) {
    view.ShowItems<ItemCardWithNumber>(node, badge.NeededItems(), [](ItemCardWithNumber& card, const auto& need) {
        card.SetContext(Bag().EnsureGetItemById(need.first));
        card.SetConditionNumber(need.second);
    });
}

void DecoPicture::OnBind(Binder& node) { node("Back", mBack)("Icon", mIcon)("Icon2", mIcon2); }

void DecoPicture::ShowDecoration(const PersonalDecoInfo& info) {
    ShowSpriteOrNothing(mBack, info.DisplayPicName());
    ShowSpriteOrNothing(mIcon, info.Type == EnumPersonalCategory::ChatBubble ? info.Config->Pic_Icon : "");
    ShowSpriteOrNothing(mIcon2, info.Config->Pic_2);
}

// ---- a decoration ----

void IndividuationCell::OnBind(Binder& node) {
    node("mBg", mBg, [this] { ClickCallback(mPersonalDecoInfo); });
    node("mIcon", mIcon)("mCity", mCity)("mPicture", mPicture)("mLock", mLock);
    node("mLblName", mLblName)("mLblTime", mTime);
}

void IndividuationCell::SetSelected(bool isSelected) { mBg->SetColor({1, 1, 1, isSelected ? 1 : 0.3f}); }

void IndividuationCell::Binding(const Ref<PersonalDecoInfo>& info) {
    const PersonalDecoProvider& provider = Systems().Player()->PersonalDecoProvider();
    mPersonalDecoInfo = info;
    mTime->SetText("");
    mCity->Clear();
    mPicture->Hide();
    mIcon->SetActive(false);
    mLock->SetActive(!provider.IsUnlock(*info));
    const bool isSecret = !provider.IsUnlock(*info) && !provider.IsPreUnlock(*info);
    mLblName->SetText(isSecret ? Lang::GetString("locked") : info->DisplayName());
    if (!isSecret) {
        ShowTime();
        ShowPicture();
    }
    const auto showOwned = [this](bool have) {
        for (Ptr<Node> part : {mBg->GetNode(), mIcon->GetNode(), mCity->Root()})
            ImageExtension::SetGrayForUI(part, !have);
        ImageExtension::SetGrayForChildren(mPicture->Root(), !have);
    };
    info->Have.Subscribe({this, showOwned}).AddTo(WhileBound());
}

void IndividuationCell::ShowTime() {
    PersonalDecoInfo& info = *mPersonalDecoInfo;
    const bool isPlain =
        info.Type <= EnumPersonalCategory::Nameplate && info.Id == PersonalDecoProvider::DefaultId(info.Type);
    if (!info.Have.Value() || isPlain) return;
    if (!info.IsForever()) {
        if (TimeHelper::GetWorldTimestampInSec() >= info.DueTimeSeconds) return info.RunOut();
        mTime->Write = &TimeSpec::SecondsToTimeString;
        const auto onExpired = [this] {
            mPersonalDecoInfo->RunOut();
            mTime->SetText("");
        };
        mTime->Until(info.DueTimeSeconds, {this, onExpired});
    } else if (info.Config->Max_Level >= 2) {
        info.Level.Subscribe({this, [this](int32_t level) { mTime->SetText(Format("Lv.{0}", level)); }})
            .AddTo(WhileBound());
    } else {
        mTime->SetText(Lang::GetString("forever"));
    }
}

void IndividuationCell::ShowPicture() {
    using enum EnumPersonalCategory;
    const PersonalDecoInfo& info = *mPersonalDecoInfo;
    const std::string picture = info.DisplayPicName();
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
    node("mSelect", mSelect)("mIcon", mIcon)("mLblName", mLblName);
    node("mTouch", [this] { ClickCallback(); });
}

void IndividuationTopCell::ShowView(const IndividuationTopModel& category, bool isSelected) {
    mSelect->SetActive(isSelected);
    ShowSpriteOrNothing(mIcon, Icon_CnConfig::GetSpriteName(category.Icon));
    mLblName->SetText(Lang::GetString(category.Name));
}

void IndividuationColorBtnCell::OnBind(Binder& node) {
    node("mSelect", mSelect);
    node("mSwatch", mSwatch, [this] { ClickCallback(); });
}

void IndividuationColorBtnCell::ShowView(const PersonalDecoInfo& info, bool isSelected) {
    ShowSpriteOrNothing(mSwatch, info.Config->Color);
    mSelect->SetActive(isSelected);
}

void IndividuationEffectCell::OnBind(Binder& node) {
    node("mBg", mBg)("mLblName", mLblName)("mLblValue", mLblValue);
    node("mBtnHelp", mBtnHelp, &IndividuationEffectCell::OnClickHelp);
}

void IndividuationEffectCell::ShowView(int32_t effectId, float effectValue, int index) {
    mEffectId = effectId;
    mBg->SetActive(index % 2 == 0);
    mBtnHelp->SetActive(bool(LorddetailsConfigSpec::GetLorddetail(effectId)));
    for (Ptr<StyledText> label : {mLblName, mLblValue}) label->SetStyle(TextStyleEnum::KEL_White_G2_Normal_);
    const auto effect = Game_EffectConfig::GetDataById(effectId);
    mLblName->SetText(effect ? Lang::GetString(effect->Name) : "");
    mLblValue->SetText(effect && effect->Show == 1 ? Format("+{0:F0}", effectValue) : Format("+{0:F1}%", effectValue));
}

void IndividuationEffectCell::OnClickHelp() {
    if (const auto row = LorddetailsConfigSpec::GetLorddetail(mEffectId))
        GameHelpSpec::ShowHelpTips(Lang::GetString(row->Detail));
}
