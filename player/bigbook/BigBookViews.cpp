/*
 * Shows the intelligence book in windows that ask BigBookDataProvider for data and draw themselves
 * when the reply has come. The main window listens for the bulbs, and a tap on a category leads
 * either to its newly yielded points or to its skill tree, from which the collection opens. The
 * main, gain and collection windows read the provider's shared Data in Refresh(), while the skill
 * window takes its points from the resource property. Gains and collection use the same cell,
 * which changes its look by category and ownership.
 */
#include "player/bigbook/BigBookViews.h"

#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirforceTechView.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "city/resources/ResourceModel.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "heroes/views/HeroCardSmall.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace {

BigBookDataProvider& Book() { return *City().BigBook; }
void ShowBookHelp() { GameHelpSpec::ShowHelpTips(Lang::GetString("bigbook_desc")); }

class BigBookGainCell : public UIItem {
public:
    // Can be called again on the same cell: it first removes the old hero card and skin, then sets
    // visibility, level text and gray anew for the new thing.
    void Binding(const BigBookGainCellModel& thing) {
        using enum EnumBigBookResType;
        RemoveSubitemsFromNode(mContent);
        mSkinModel->Clear();
        mPicture->SetActive(thing.ResType == Robot || thing.ResType == Air);
        // A hero's rank goes to his card, so this text stays empty for him. For an unowned thing
        // Level holds the highest level, which would look like the player's own.
        mLevel->SetText(thing.HasOwn && thing.ResType != Hero ? Format("lv.{0}", thing.Level) : "");
        switch (thing.ResType) {
            case Hero: ShowHero(thing); break;
            case Robot: mPicture->SetHotImageId("crazy_robot_icon_" + thing.SpecId); break;
            case Air: mPicture->SetHotImageId("airplane_" + thing.SpecId); break;
            case Skin: mSkinModel->ShowSkin(thing.Id(), BaseLevel()); break;
        }
        // Runs after the switch, when the hero card is already a child of mContent, and for owned
        // things too, so that a cell that was gray before gets its colors back.
        for (Ptr<Node> picture : {Ptr<Node>(mContent), mPicture->GetNode(), mSkinModel->Root()})
            ImageExtension::SetGrayForChildren(picture, !thing.HasOwn);

        mKindIcon->SetHotImageId(BigBookCategory::Of(thing.ResType).Sprite);
        mAmount->SetText(AmountText(thing));
    }

private:
    void OnBind(Binder& node) override {
        node("PicNode/ImageIcon", mPicture)("PicNode/Layer3D", mSkinModel)("PicNode/Level", mLevel);
        node("Image/ResImage", mKindIcon)("Image/ResNum", mAmount);
        // The content node takes the tap and passes it to the card within; a cell without a hero
        // has no card, so nothing happens.
        node("PicNode/Content", mContent, [this] {
            for (const Ref<HeroCardSmall>& card : ItemsOf<HeroCardSmall>(mContent)) card->OnDefaultClickedHandler();
        });
    }

    static std::string AmountText(const BigBookGainCellModel& thing) {
        using Show = BigBookGainCellModel::CellShowType;
        // With 30 of 50 points yielded, the incomplete list shows 30/50, a gain shows x30, and the
        // complete list shows x50.
        if (thing.ShowType == Show::Book_Not_Complete) return Format("{0}/{1}", thing.HasGainNum, thing.TotalResNum);
        return Format("x{0}", thing.ShowType == Show::Gain ? thing.HasGainNum : thing.TotalResNum);
    }

    void ShowHero(const BigBookGainCellModel& thing) {
        // Built from the id as a preview, because the hero may be one that the player doesn't own;
        // Level is then HeroConst::MaxRankLevel.
        const Ref<HeroCardInfo> hero = Make<HeroCardInfo>(thing.Id(), EnumHeroDataSource::PreviewHero);
        hero->SetRankLevel(thing.Level);
        const Ref<HeroCardSmall> card = AddSubitemToNode<HeroCardSmall>(mContent);
        if (!card) return;
        card->SetContext(hero);
        card->SetCardStyle(thing.HasOwn ? EnumHeroSmallCardStyle::BorderIconOnlyRank
                                        : EnumHeroSmallCardStyle::BorderIconNoLvNoStar);
        card->Root()->SetLocalScale({0.788f, 0.788f, 1});
    }

    Ref<Node> mContent;
    Ref<UIHotImage> mPicture, mKindIcon;
    Ref<HQSkin3DView> mSkinModel;
    Ref<StyledText> mLevel, mAmount;
};

// What a category has newly yielded.
class BigBookGainView : public UIAlertBody {
public:
    // The icon can be set at once; amount and cells wait for the reply, which fills GainModel
    // before Refresh() runs.
    void ShowView(EnumBigBookResType resType) {
        mKindIcon->SetHotImageId(BigBookCategory::Of(resType).Sprite);
        Book().SendGainCmd(resType, {this, &BigBookGainView::Refresh});
    }

private:
    void OnBind(Binder& node) override {
        node("WindowImage/Gain/ResImage", mKindIcon)("WindowImage/Gain/ResNum", mAmount);
        node("WindowImage/mInfoList", mGains);
    }
    void Refresh() {
        mAmount->SetText(Format("x{0}", Book().Data.GainModel.GainNum));
        ShowRows<BigBookGainCell>(mGains, Book().Data.GainModel.CellModels);
    }

    Ref<UIHotImage> mKindIcon;
    Ref<StyledText> mAmount;
    Ref<TableView> mGains;
};

// A category's points, and its tree of skills.
class BigBookSkillView : public UIActionBarBaseView {
public:
    // Must follow the window's creation at once, since the taps and ShowTree() use mCategory. Call
    // it once per window, as the tree's lines are added to mContent and don't replace older ones.
    // The pointer may be kept because the category passed in lives in the static
    // BigBookCategory::All.
    void SetData(const BigBookCategory& category) {
        mCategory = &category;
        ActionProvider->SetTitle(Lang::GetString(category.Title), TextStyleEnum::Grande_Title_Large_);
        mCollectButton->SetButtonText(Lang::GetString(category.SkillButton));
        mPointsIcon->SetHotImageId(category.Sprite);
        const auto showPoints = [this](int64_t points) { mPoints->SetText(Format("{0:N0}", points)); };
        // Follows the resource property, which the parsing of a gain reply sets too, so the label
        // needs no refresh of its own.
        Resources().GetResPropertyByType(category.Resource).Subscribe({this, showPoints}).AddTo(Disposables());
        ShowTree();
    }

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }
    void OnCLickedHelpItem() override { ShowBookHelp(); }

    void OnBind(Binder& node) override {
        node("TopNode/mLblTrainPoint", mPoints)("TopNode/ResIcon", mPointsIcon);
        node("TableView/Viewport/Content", mContent)("mLblEmpty", mEmptyHint);
        node("mBtnCollect", mCollectButton, [this] { BigBookCollectView::Open(mCategory->Type); });
        node("TopNode", [this] {
            UIManager::CreateSimpleCardAlert(Lang::GetString(mCategory->Name), Lang::GetString(mCategory->Desc),
                                             mCategory->Sprite);
        });
    }

    void ShowTree() {
        // An ordered map, so the lines appear from the lowest index up, whatever the order of
        // AllSciences.
        std::map<int32_t, AfTechLineInfo> lines;
        for (const auto& [id, skill] : Systems().Airforce()->AfScienceDataProvider.AllSciences) {
            const std::vector<int32_t> position = ParseNumbers(skill->Config->Position, ';');  // line, slot
            if (skill->Config->Plane_Id != mCategory->PlaneId || position.empty()) continue;
            lines[position[0]].LineIndex = position[0];
            lines[position[0]].AddScienceId(id);
        }
        for (const auto& [index, line] : lines) AddSubitemToNode<AirforceTechLineCell>(mContent)->SetData(line);
        mEmptyHint->SetActive(lines.empty());
    }

    const BigBookCategory* mCategory = nullptr;
    Ref<StyledText> mPoints;
    Ref<UIHotImage> mPointsIcon;
    Ref<Node> mContent, mEmptyHint;
    Ref<StyledButton> mCollectButton;
};

}  // namespace

void BigBookMainView::Open() { UIManager::CreateActionBarView<BigBookMainView>(); }

void BigBookMainView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("bigbook_title"));
}

void BigBookMainView::OnCLickedHelpItem() { ShowBookHelp(); }

void BigBookMainView::OnBind(Binder& node) {
    // In the order of BigBookCategory::All.
    constexpr const char* names[] = {"HeroNode", "RobotNode", "DecNode", "AirNode"};
    // The names, mRedDots, Bulbs and BigBookCategory::All share one index, so a new category needs
    // its entry at the same place in each.
    for (size_t i = 0; i < mRedDots.size(); ++i) {
        node(names[i], [this, i] { OnClickCategory(BigBookCategory::All[i].Type); });
        node(std::string(names[i]) + "/RedPoint", mRedDots[i]);
    }
}

void BigBookMainView::OnInitializeComponent() {
    // Subscribes before asking, so that the answer can't go unheard.
    MessageBroker::Receive<Message_Init>({this, &BigBookMainView::Refresh}).AddTo(Disposables());
    Book().SendInitCmd();
}

void BigBookMainView::Refresh() {
    for (size_t i = 0; i < mRedDots.size(); ++i) mRedDots[i]->SetActive(Book().Data.Bulbs[i]);
}

void BigBookMainView::OnClickCategory(EnumBigBookResType type) {
    // Takes the bulb down with the first tap, so the next one opens the skills. Bulbs start as
    // false, so a tap before the first reply goes to the skills too.
    const bool hadNews = std::exchange(Book().Data.Bulbs[static_cast<size_t>(type)], false);
    if (hadNews)
        OpenAlert<BigBookGainView>()->ShowView(type);
    else
        UIManager::CreateActionBarView<BigBookSkillView>()->SetData(BigBookCategory::Of(type));
    // Redraws the dots from Bulbs; the server isn't asked again.
    Refresh();
}

void BigBookCollectView::Open(EnumBigBookResType resType) {
    const auto view = UIManager::CreateActionBarView<BigBookCollectView>();
    // The help button needs the category, and may be tapped before the reply is in.
    view->mResType = resType;
    view->ActionProvider->SetTitle(Lang::GetString(BigBookCategory::Of(resType).Title),
                                   TextStyleEnum::Grande_Title_Large_);
    Book().SendCollectCmd(resType, {view, &BigBookCollectView::Refresh});
}

void BigBookCollectView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX); }

void BigBookCollectView::OnCLickedHelpItem() {
    GameHelpSpec::ShowHelpTips(Lang::GetString(BigBookCategory::Of(mResType).CollectHelp));
}

void BigBookCollectView::OnBind(Binder& node) {
    node("NotComplete/mInfoListNotComplete", mIncomplete)("Complete/mInfoListComplete", mComplete);
    node("mLblEmpty", mEmptyHint);
}

void BigBookCollectView::Refresh() {
    const auto show = [this](Ptr<TableView> list, const std::vector<BigBookGainCellModel>& things) {
        // Hides the whole section and not just its rows: the parents are the NotComplete and
        // Complete nodes.
        list->GetNode()->Parent()->SetActive(!things.empty());
        ShowRows<BigBookGainCell>(list, things);
    };
    const BigBookCollectModel& collection = Book().Data.CollectModel;
    show(mIncomplete, collection.NotCompleteModels);
    show(mComplete, collection.CompleteModels);
    mEmptyHint->SetActive(collection.NotCompleteModels.empty() && collection.CompleteModels.empty());
}
