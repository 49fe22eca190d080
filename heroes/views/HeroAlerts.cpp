/*
 * Holds the bodies of the hero alerts and the static Open functions that fetch their data, open a
 * body and fill it. The material and compound alerts stay closed if the lookup for their
 * ingredients finds nothing. The space alert only reports the player's choice to its caller, and
 * the compound alert is given its caller's callback, but the material alert does the work itself:
 * it asks for confirmation, sends the request to the material manager and closes on success.
 */
#include "heroes/views/HeroAlerts.h"

#include "city/items/ItemSystem.h"
#include "city/items/views/ChoiceViews.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"

namespace {

class BuySpaceBody : public UIAlertBody {
public:
    using Choice = HeroBuySpaceAlert::EnumButtonType;

    BuySpaceBody() { SetAsset("herosystem/prefab/herobuyspacealert.assetbundle"); }

    void SetAlert(int32_t buyNum, int32_t needGold, Callback<Choice> onClicked) {
        mOnChosen = std::move(onClicked);
        mTitle->SetText(Lang::GetString(160054, buyNum));    // "Room for {0} more"
        mContent->SetText(Lang::GetString(160051, buyNum));  // "Buy room for {0} more {0:hero|heroes}, or..."
        mBuyButton->SetButtonLabelString(Lang::GetString(Lang::BuyIt));
        mBuyButton->SetSpriteName("icon_gold");
        mBuyButton->SetNumberText(std::to_string(needGold));
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("m_txt_Content", mContent);
        node("Buttons/btnBuy", mBuyButton, [this] { Answer(Choice::Buy); });
        node("Buttons/btnUpgradeVIP", [this] { Answer(Choice::UpgradeVIP); });
    }

    // The callback is copied to a local first, because closing may destroy this body and mOnChosen
    // with it. It runs after the closing, so whatever it opens doesn't meet this alert.
    void Answer(Choice choice) {
        const Callback<Choice> callback = mOnChosen;
        CloseAlert();
        callback(choice);
    }

    Ref<StyledText> mTitle, mContent;
    Ref<IconNumberButton> mBuyButton;
    Callback<Choice> mOnChosen;
};

// It stays open until the materials are made.
class MaterialComposeBody : public HeroMaterialInfoDlg {
public:
    // The material is kept, as the confirm button needs its recipe, its name and the id of the
    // material below it long after this call.
    void ShowItem(const Ref<HeroMaterialCardInfo>& material, const Ref<ItemPresenterInfo>& lower) {
        mMaterial = material;
        ShowRecipe(lower, material->GetConsumeLowerCount2Me(), material, 1);
        mMaterialName->SetText(Lang::GetString("material_compose_text"));
        mMaterialDescription->SetText(Lang::GetString("material_info3"));  // "Lower materials make a higher one."
    }

private:
    void OnClickConfirmBtn() override {
        // `taken` is how many lower materials are used up: if one piece takes 3 of them, a count
        // of 5 takes 15.
        const int32_t count = mSlider->Value(), taken = count * mMaterial->GetConsumeLowerCount2Me();
        // With nothing to make there is nothing to confirm, so the alert just stays as it is.
        if (count < 1) return;
        // The lambda copies both numbers, so what is made is what the question named, wherever the
        // slider stands by then.
        UIManager::CreateConfirmAlertWithCheckBox(
            "MaterialCompose_DontAskMeAgain",
            Lang::GetString("material_compose_confirm_tip", taken, Lang::GetString(mMaterial->Config.Lower), count,
                            mMaterial->Name()),
            {this, [=, this] { Compose(count, taken); }});
    }

    // The result comes back through `whenComposed`. Only success leads on to OnComposed; after a
    // failure the alert remains, and the player can confirm again.
    void Compose(int32_t count, int32_t taken) {
        const auto whenComposed = [this, count](bool isSuccess) {
            if (isSuccess) OnComposed(count);
        };
        // The first pair of arguments is what is used up, the second pair is what is made.
        HeroSources::Heroes().HeroMaterialManager.DoComposeMaterial(mMaterial->Config.Lower, taken, mMaterial->IdKey,
                                                                    count, {this, whenComposed});
    }

    void OnComposed(int32_t count) {
        // A new card info carries the number made to the reward animation, so the Count of
        // mMaterial isn't overwritten.
        const Ref<ItemPresenterInfo> made = Make<HeroMaterialCardInfo>(mMaterial->IdKey);
        made->Count.SetValue(count);
        ToastOf(119032);  // "Combined."
        Systems().Item()->FlyRewardItemWithAni({made});
        CloseAlert();
    }

    Ref<HeroMaterialCardInfo> mMaterial;
};

// Unlike the material body, it leaves the confirm button to the base dialog and composes nothing
// itself; its opener supplies OnConfirmClicked.
class HeroCompoundBody : public HeroMaterialInfoDlg {
public:
    void ShowHero(const Ref<HeroCardInfo>& hero, const Ref<HeroPieceCardInfo>& pieces) {
        ShowRecipe(pieces, hero->Config.GetPieceCount(), hero, 1);
        // The description is a copy of the recipe text, so it is taken after ShowRecipe.
        mMaterialDescription->SetText(mRecipeText->GetText());
        mComposeButton->SetButtonText(Lang::GetString("airplane_equippart_compose"));
        // This counts the heroes with the same spec id that the player already has, not the
        // pieces.
        mProductHeld->SetText(std::to_string(OwnHeroes().GetHeroCountBySpecId(hero->Id)));
    }
};

class HeroAttributesItem : public UIItem {
public:
    void Binding(const HeroOneSkillValue& line) {
        mName->SetText(line.Name);
        mValue->SetText(line.FormatValue);
    }

private:
    void OnBind(Binder& node) override { node("InfoText", mName)("ValueText", mValue); }

    Ref<StyledText> mName, mValue;
};

// A plain list with a HeroAttributesItem for each line. It takes finished lines, so both Open
// functions of HeroAttributesView can use it, whichever provider call made them.
class AttributesBody : public UIAlertBody {
public:
    AttributesBody() { SetAsset("herosystem/prefab/heroattributesview.assetbundle"); }
    void ShowLines(const SkillValues& lines) { ShowRows<HeroAttributesItem>(mAttributes, lines); }

private:
    void OnBind(Binder& node) override { node("mList", mAttributes); }

    Ref<TableView> mAttributes;
};

}  // namespace

void HeroBuySpaceAlert::Open(int32_t buyNum, int32_t needGold, Callback<EnumButtonType> onClicked) {
    OpenAlert<BuySpaceBody>()->SetAlert(buyNum, needGold, std::move(onClicked));
}

void HeroMaterialAlert::Open(HeroMaterialCardInfo& material) {
    // The material is looked up by the id in its Lower column; if no card is found, there is
    // nothing to make it from and no alert opens.
    if (const auto lower = HeroSources::Heroes().HeroMaterialManager.GetMaterialCard(material.Config.Lower))
        OpenAlert<MaterialComposeBody>()->ShowItem(&material, lower);
}

void HeroCardCompoundDlg::Open(HeroCardInfo& hero, Callback<int32_t> onConfirmClicked) {
    const Ptr<HeroPieceCardInfo> pieces = HeroSources::Heroes().HeroPieceManager.GetHeroPieceData(hero.Id);
    // Without piece data the callback is dropped uncalled, so a caller can't count on an answer.
    if (!pieces) return;
    const Ref<HeroCompoundBody> body = OpenAlert<HeroCompoundBody>();
    body->OnConfirmClicked = std::move(onConfirmClicked);
    body->ShowHero(&hero, pieces);
}

void HeroAttributesView::Open(const MarchTargetInfo& target, const HeroCards& heroes) {
    OpenAlert<AttributesBody>()->ShowLines(TotalSkillValueDisplayProvider::GetDisplaySkillValueList(
        target, heroes, /*includeSpecSkill=*/true, /*includeLeadership=*/true));
}

void HeroAttributesView::OpenForEditFormation(const HeroCards& heroes) {
    OpenAlert<AttributesBody>()->ShowLines(
        TotalSkillValueDisplayProvider::GetEditFormationDisplaySkillValueList(heroes));
}
