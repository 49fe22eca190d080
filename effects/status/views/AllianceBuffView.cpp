/*
 * Lists the alliance's boosts and, for those it lacks, guides that lead him to the next step. The
 * view first asks the server for the alliance's science buffs, and only the reply calls ShowBuffs,
 * which makes a row of each cell that the shared controller holds. One cell class serves titles,
 * buffs and guides and shows the part that fits the type. A tap on a guide's button goes to
 * FollowGuide, which may end in placing the super weapon.
 */
#include "effects/status/views/AllianceBuffView.h"

#include "alliance/core/AllianceSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/status/StatusParts.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneContext.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

void PlaceSuperWeapon() {
    const auto place = [] {
        UIManager::BackToUIMain();
        Systems().Alliance()->ShowAllianceWeaponPlaceView();
    };
    // The weapon is placed on the big map, so from another scene he has to enter that first. The
    // lambda captures nothing and can run after this function has returned.
    if (Scenes().CurrentSceneType() == SceneType::BigMap)
        place();
    else
        Systems().WorldMap()->EnterWorldWithCheck(/*autoClick=*/false, place);
}

void FollowGuide(const AllianceBuffCellData& guide) {
    constexpr int32_t lowestOfficer = 4;
    const auto say = [](int32_t key) { ToastOf(key); };
    const bool isWeapon = guide.Type == EnumAllianceBuffCellType::SuperWeaponGuide;
    if (guide.Type == EnumAllianceBuffCellType::SuperBaseBuffGuide) return;
    // The checks follow the order in which an alliance gets there: rank, fortress, research, right
    // to place. He hears of the first obstacle only: without fortress and research, an officer
    // gets 161080 and not 161083.
    Ptr<AllianceSystem> alliance = Systems().Alliance();
    // "Ask an officer of your alliance to see to it."
    if (alliance->AllianceMgr.MyAlliance->Rank < lowestOfficer) return say(161079);
    if (!guide.HasCorpsCommand) return say(161080);  // "Your alliance must build its fortress first."
    if (!guide.Researched) {
        alliance->ShowAllianceScienceView();
        return say(isWeapon ? 161083 : 161081);  // "Research a super weapon here.", "Research a territory boost here."
    }
    // A territory boost needs no placing, so its guide ends with a hint. Only the weapon's goes
    // on.
    if (!isWeapon) return say(161082);  // "The boosts work while your city stands on..."
    const bool mayPlace = alliance->Authority.HaveAuthority(EnumAllianceAuthority::ResearchSuperWeapon);
    if (!mayPlace) return say(165097);  // "You don't have the right to do this. Ask..."
    PlaceSuperWeapon();
}

float HeightOf(const AllianceBuffCellData& data) {
    constexpr float title = 54, guide = 120, ofTemplate = 0;
    if (data.Type == EnumAllianceBuffCellType::Title) return title;
    return data.IsGuide() ? guide : ofTemplate;
}

class AllianceBuffCell : public UIItem {
public:
    void Binding(const AllianceBuffCellData& data) {
        // The tap handlers are bound once in OnBind and run later, so they read the row's data
        // from this copy.
        mBuff = data;
        mTitlePart->SetActive(data.Type == EnumAllianceBuffCellType::Title);
        mBuffPart->SetActive(data.IsBuff());
        mGuidePart->SetActive(data.IsGuide());
        // All three labels get the title, since only the part that is switched on shows its own.
        for (const Ref<StyledText>& label : {mTitle, mName, mGuideText}) label->SetText(data.Title);
        // A guide without an icon has no button, so it is only a text.
        mGuideButton->SetActive(!data.IconName.empty());
        if (data.IsGuide() && !data.IconName.empty())
            mGuideButton->SetSprite(SpriteCollectionManager::GetSprite(data.IconName));
        if (!data.IsBuff()) return;
        mDescription->SetText(data.Desc);
        mIcon->SetHotImageId(Buffs::ImageId(data.IconName));
        // A buff whose Time is 0 or past shows no countdown. One that ends while he watches hides
        // its label then.
        mTimeLeft->SetActive(data.Time > TimeHelper::GetWorldTimestampInSec());
        mTimeLeft->Until(data.Time, {mTimeLeft, &CountdownLabel::Hide});
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeBuff", mBuffPart, [this] {
            if (mBuff.Type == EnumAllianceBuffCellType::SuperWeapon) HomeKingdomJumper(mBuff.Point).Goto();
        });
        node("mNodeBuff/mSprIcon", mIcon);
        node("mNodeBuff/Texts/mLblName", mName);
        node("mNodeBuff/Texts/mLblDesc", mDescription);
        node("mNodeBuff/Texts/mLblTime", mTimeLeft);
        node("mNodeBuffTitle", mTitlePart);
        node("mNodeBuffTitle/mLblBuffTitle", mTitle);
        node("mNodeGuide", mGuidePart);
        node("mNodeGuide/mLblGuide", mGuideText);
        node("mNodeGuide/mImageBtnGuide", mGuideButton, [this] { FollowGuide(mBuff); });
    }

    Ref<Node> mBuffPart, mTitlePart, mGuidePart;
    Ref<UIHotImage> mIcon;
    Ref<AdvancedImage> mGuideButton;
    Ref<StyledText> mName, mDescription, mTitle, mGuideText;
    Ref<CountdownLabel> mTimeLeft;
    AllianceBuffCellData mBuff;
};

}  // namespace

void AllianceBuffView::OnBind(Binder& node) {
    node("mTableView", mBuffs);
    node("mLblNoBuff", mEmptyHint);
}

void AllianceBuffView::OnInitializeComponent() {
    Systems().Buff()->AllianceBuffCellDataController().SendAllianceScienceBuffCommand(
        {this, &AllianceBuffView::ShowBuffs});
}

void AllianceBuffView::ShowBuffs() {
    const AllianceBuffCellDataController& buffs = Systems().Buff()->AllianceBuffCellDataController();
    // This depends on working boosts, not on rows: the hint can stand there while titles and
    // guides are listed.
    mEmptyHint->SetActive(!buffs.HasActivedBuff());
    RowList rows;
    for (const AllianceBuffCellData& data : buffs.ListAllianceBuffCellData)
        rows.Add<AllianceBuffCell>(data).Height(HeightOf(data));
    ShowRows(mBuffs, std::move(rows));
}
