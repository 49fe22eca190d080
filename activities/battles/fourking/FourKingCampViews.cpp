/*
 * Draws the tab of the camps: a grid of places and a row of effects, both read from the shared
 * activity, and a window for the effect that is pressed. When the tab opens it asks for the
 * matrix, and the reply draws both lists. A purchase goes through UpgradeBuff, and its reply
 * raises BuffListener: the window then looks up its effect again, and the tab asks for the matrix
 * once more and redraws. Pressing a place leaves the windows and enters that server on the world
 * map.
 */
#include "activities/battles/fourking/FourKingCampViews.h"

#include <numeric>

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "city/buildings/conditions/UpgradeCondition.h"
#include "city/research/views/ScienceUpView.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/windows/SmallMoreDetail.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace FourKings {

namespace {

constexpr int32_t placeCount = 48;   // eight rows of six; servers elsewhere aren't shown
constexpr size_t maxShownBuffs = 6;  // one row below them

// ---- a place on the matrix ----

class ActivityFourKingCamp : public UIItem {
public:
    void Binding(int32_t index) {
        // Null where the matrix has no such place. Everything below, ShowCamp included, reads
        // mModel, so it has to be set first.
        mModel = War()->CampDict.Get(index, nullptr);
        // Where no server lies, his own camp's picture is shown in gray.
        ShowCamp(mModel ? mModel->CampId : War()->PlayerCamp);
        // OnClickPlace uses the model without a check and relies on the button being disabled when
        // there is none.
        mButton->SetEnabled(bool(mModel));
        mCampName->SetText(mModel ? FourKingCampModel::GetName(mModel->CampId) : "-");
        mServer->SetText(mModel ? Format("#{0}", mModel->ServerId) : "-");
        // The model is tested first, because CanFightHere dereferences it.
        mHighlight->SetActive(mModel && CanFightHere());
        mOwnMark->SetActive(IsOwnServer());
    }

private:
    void OnBind(Binder& node) override {
        node("", mButton, &ActivityFourKingCamp::OnClickPlace);
        node("mCampBg", mBackground)("mCampHighLight", mHighlight)("mCampPoint", mOwnMark);
        node("mCampText", mCampName)("mServerText", mServer);
    }

    void ShowCamp(EnumFourKingCamp camp) {
        mBackground->SetHotImageId(FourKingCampModel::GetCampSprName(static_cast<int32_t>(camp)));
        ImageExtension::SetGrayForChildren(mBackground->GetNode(), !mModel);
    }

    // Compares with his home server, not with the one where he fights, so the mark stays at home
    // when he moves.
    bool IsOwnServer() const { return mModel && mModel->ServerId == User().SelfServerId; }
    // At the front, or at home if his camp holds nothing.
    bool CanFightHere() const { return War()->IsAtFront(*mModel) || (War()->IsHomeless && IsOwnServer()); }

    void OnClickPlace() {
        // "You can't go to this kingdom now."
        if (mModel->ServerId != War()->PlayerServer && !War()->CanJump(mModel->ServerId)) return ToastOf(164920);
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(mModel->Location);
        UIManager::BackToUIMain();
        Systems().WorldMap()->EnterWorldWithCheck(mModel->ServerId, place.x, place.y);
    }

    Ref<FourKingCampModel> mModel;  // none: no server lies there
    Ref<UIButton> mButton;
    Ref<UIHotImage> mBackground;
    Ref<Node> mHighlight, mOwnMark;
    Ref<StyledText> mCampName, mServer;
};

// ---- what he can buy ----

// The value of a level, in the format that the effect's row gives.
std::string ValueOf(const FourKingBuffModel& buff, int32_t value) {
    const auto row = buff.ConfigLine();
    // A value of 5 becomes "5.00%" if the row's Show is anything but 1. With 1, or without a row,
    // it becomes "5.0".
    return row && row->Show != 1 ? Format("{0:F2}%", value) : Format("{0:F1}", value);
}

// The price of the next level, beside what he has.
class ScoreCondition : public DefaultUpgradeConditionItemAdapter {
public:
    // Score and price are fixed when the condition is made. A change shows only through a new
    // condition, which ShowNextLevel makes on each refresh.
    ScoreCondition(int64_t score, int64_t price)
        : DefaultUpgradeConditionItemAdapter(nullptr), mScore(score), mPrice(price) {}

private:
    std::string GetIcon() override { return "FourKingPoint"; }
    std::string GetNameLabelText() override { return Format("{0}/{1}", mScore, mPrice); }
    EnumTextStyleColorOverride GetNameLabelColor() override { return WarnIf(mScore < mPrice); }
    // An exact match is enough: 300/300 shows the yes mark, while 299/300 shows the no mark and
    // the warning colour. OnClickResearchBtn draws the line at the same point.
    bool GetYesSpriteVisible() override { return mScore >= mPrice; }
    bool GetNoSpriteVisible() override { return mScore < mPrice; }
    bool GetOperationVisible() override { return false; }

    const int64_t mScore, mPrice;
};

class ActivityFourKingBuffUpgradeView : public ScienceUpView {
public:
    static void Open(const Ref<FourKingBuffModel>& model) {
        const auto body = OpenAlert<ActivityFourKingBuffUpgradeView>();
        body->mModel = model;
        // Tied to the window's own disposables, so the subscription ends with it.
        War()->BuffListener.Subscribe({body, &ActivityFourKingBuffUpgradeView::OnBuffs}).AddTo(body->Disposables());
        // The model is set only after the window has been opened, so the first refresh has to be
        // called here.
        body->RefreshView();
    }

private:
    void OnBuffs() {
        const RefList<FourKingBuffModel>& buffs = War()->Buffs;
        // The update may have put new objects into the list, so the effect is found again by its
        // id. If it is no longer there, the window keeps the model it had.
        const auto found = std::ranges::find(buffs, mModel->EffectId, &FourKingBuffModel::EffectId);
        if (found != buffs.end()) mModel = *found;
        RefreshView();
    }

    void RefreshView() {
        using W = EnumWidget;
        const FourKingBuffModel& buff = *mModel;
        mTitleText->SetText(Lang::GetString(buff.Name));
        mIcon->SetHotImageId(Format("FourKingBuff_{0}", static_cast<int32_t>(buff.EffectId)));
        mIconTipsText->SetText(Format("{0}/{1}", buff.Level, buff.MaxLevel()));
        mDescriptionText->SetText(Lang::GetString(buff.Desc));
        mCurrentDescriptionText->SetText(Lang::GetString(Lang::NowBefore));
        if (buff.ConfigLine()) mCurrentValueText->SetText(ValueOf(buff, buff.GetCurEffectValue()));
        // All these parts are turned off first, and each case then turns on its own. The same
        // window is refreshed after a purchase, so a level that has just become the highest must
        // not keep the button and the price of the one before.
        SetWidgetActive(W::CenterNode | W::AllCenterPanel | W::BtnNode | W::AllBtn, false);
        if (!buff.IsMaxLevel()) return ShowNextLevel();
        // Emptied because the window may have shown a next level before the last purchase.
        mNextDescriptionText->SetText("");
        mNextValueText->SetText("");
        SetWidgetActive(W::BtnNode | W::MaxLeveLabel, true);
    }

    void ShowNextLevel() {
        using W = EnumWidget;
        const FourKingBuffModel& buff = *mModel;
        mNextDescriptionText->SetText(Lang::GetString(115804));  // "Next:"
        mNextValueText->SetText(
            GameEffects().GetEffectDisplayValue(buff.EffectId, static_cast<float>(buff.GetNextEffectValue())));
        SetWidgetActive(W::CenterNode | W::NodeList | W::BtnNode | W::ResearchBtn | W::BtnNodeBG, true);
        // "Use", "Upgrade"
        SetBtnLabelText(EnumButton::ResearchBtn, Lang::GetString(buff.Level < 1 ? "rts_name_99364" : "102104"));
        ShowConditions({Make<ScoreCondition>(War()->Info.FourKingScore.Value(), buff.GetUpgradeNeedScore())});
    }

    void OnClickResearchBtn() override {
        // Reads the score afresh, since a push may have changed it after the price was drawn. The
        // button can also be pressed when the score is too low, and then only the message appears.
        if (War()->Info.FourKingScore.Value() < mModel->GetUpgradeNeedScore()) return ToastOf(Lang::TooLowAScore);
        // Nothing is redrawn here; that waits for the reply, which comes back through OnBuffs.
        War()->UpgradeBuff(mModel->EffectId);
    }

    void OnClickMoreInfoBtn() override {
        // The first line is the heading of the table; the loop adds a line for each level below
        // it.
        SmallMoreDetailItemDataList lines{
            {.ItemName = Lang::GetString("heroLevel_name"), .ContentList = {Lang::GetString(Lang::Bonus)}}};
        for (const auto& row : mModel->Rows)
            lines.push_back(
                {.ItemName = std::to_string(row->Level), .ContentList = {ValueOf(*mModel, row->EffectValue)}});
        const auto config = mModel->ConfigLine();
        OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})
            ->SetData(Lang::GetString(config ? std::string(config->Name) : mModel->Name), lines);
    }

    Ref<FourKingBuffModel> mModel;
};

class FourKingBuffItem : public UIItem {
public:
    void Binding(const Ref<FourKingBuffModel>& buff) {
        mBuff = buff;
        mBuffIcon->SetHotImageId(Format("FourKingBuff_{0}", static_cast<int32_t>(buff->EffectId)));
        mLevel->SetText(Format("{0}/{1}", buff->Level, buff->MaxLevel()));
        // Gray means that he hasn't bought a level yet, such as 0/10; from level 1 on it has its
        // colours.
        ImageExtension::SetGrayForChildren(Root(), buff->Level == 0);
    }

private:
    void OnBind(Binder& node) override {
        // Reads mBuff at the press rather than at binding, so the window gets the model that was
        // bound last.
        node("", [this] { ActivityFourKingBuffUpgradeView::Open(mBuff); });
        node("mImgBuff", mBuffIcon)("mLblBtffLevel", mLevel);
    }

    Ref<FourKingBuffModel> mBuff;
    Ref<UIHotImage> mBuffIcon;
    Ref<StyledText> mLevel;
};

}  // namespace

ActivityFourKingCampView::ActivityFourKingCampView() : mActivity(War()) {}

void ActivityFourKingCampView::OnBind(Binder& node) {
    node("Scroll/Viewport/Content/Camps", mCamps)("mNodeBuff", mBuffs);
}

void ActivityFourKingCampView::OnInitializeComponent() {
    // Used for the first request and after each purchase. Drawing waits for the reply, which may
    // also bring the effects anew.
    const auto ask = [this] { mActivity->GetMatrixInfo({this, &ActivityFourKingCampView::RefreshView}); };
    mActivity->BuffListener.Subscribe({this, ask}).AddTo(Disposables());
    ask();
}

void ActivityFourKingCampView::RefreshView() {
    std::vector<int32_t> indices(placeCount);
    // Gives 1 to 48, so the places count from 1, and each is looked up by that number in CampDict.
    // A place without a server still gets its item, which keeps the rows in line.
    std::iota(indices.begin(), indices.end(), 1);
    ShowItems<ActivityFourKingCamp>(mCamps, indices);
    const RefList<FourKingBuffModel>& buffs = mActivity->Buffs;
    // The smaller number keeps the range inside the list: of four effects all are shown, of nine
    // the first six. As the list is sorted, those have the lowest effect ids.
    ShowItems<FourKingBuffItem>(
        mBuffs, RefList<FourKingBuffModel>(buffs.begin(), buffs.begin() + std::min(buffs.size(), maxShownBuffs)));
}

}  // namespace FourKings
