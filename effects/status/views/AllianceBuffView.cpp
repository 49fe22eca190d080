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
    Ptr<AllianceSystem> alliance = Systems().Alliance();
    // "Ask an officer of your alliance to see to it."
    if (alliance->AllianceMgr.MyAlliance->Rank < lowestOfficer) return say(161079);
    if (!guide.HasCorpsCommand) return say(161080);  // "Your alliance must build its fortress first."
    if (!guide.Researched) {
        alliance->ShowAllianceScienceView();
        return say(isWeapon ? 161083 : 161081);  // "Research a super weapon here.", "Research a territory boost here."
    }
    if (!isWeapon) return say(161082);  // "The boosts work while your city stands on..."
    // "You don't have the right to do this. Ask..."
    alliance->Authority.HaveAuthority(EnumAllianceAuthority::ResearchSuperWeapon) ? PlaceSuperWeapon() : say(165097);
}

float HeightOf(const AllianceBuffCellData& data) {
    constexpr float title = 54, guide = 120, ofTemplate = 0;
    if (data.Type == EnumAllianceBuffCellType::Title) return title;
    return data.IsGuide() ? guide : ofTemplate;
}

class AllianceBuffCell : public UIItem {
public:
    void Binding(const AllianceBuffCellData& data) {
        mData = data;
        mNodeTitle->SetActive(data.Type == EnumAllianceBuffCellType::Title);
        mNodeBuff->SetActive(data.IsBuff());
        mNodeGuide->SetActive(data.IsGuide());
        for (const Ref<StyledText>& label : {mLblTitle, mLblName, mLblGuide}) label->SetText(data.Title);
        mBtnGuide->SetActive(!data.IconName.empty());
        if (data.IsGuide() && !data.IconName.empty())
            mBtnGuide->SetSprite(SpriteCollectionManager::GetSprite(data.IconName));
        if (!data.IsBuff()) return;
        mLblDesc->SetText(data.Desc);
        mIcon->SetHotImageId(Buffs::ImageId(data.IconName));
        mTime->SetActive(data.Time > TimeHelper::GetWorldTimestampInSec());
        mTime->Until(data.Time, {mTime, &CountdownLabel::Hide});
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeBuff", mNodeBuff, [this] {
            if (mData.Type == EnumAllianceBuffCellType::SuperWeapon) HomeKingdomJumper(mData.Point).Goto();
        });
        node("mNodeBuff/mSprIcon", mIcon);
        node("mNodeBuff/Texts/mLblName", mLblName);
        node("mNodeBuff/Texts/mLblDesc", mLblDesc);
        node("mNodeBuff/Texts/mLblTime", mTime);
        node("mNodeBuffTitle", mNodeTitle);
        node("mNodeBuffTitle/mLblBuffTitle", mLblTitle);
        node("mNodeGuide", mNodeGuide);
        node("mNodeGuide/mLblGuide", mLblGuide);
        node("mNodeGuide/mImageBtnGuide", mBtnGuide, [this] { FollowGuide(mData); });
    }

    Ref<Node> mNodeBuff, mNodeTitle, mNodeGuide;
    Ref<UIHotImage> mIcon;
    Ref<AdvancedImage> mBtnGuide;
    Ref<StyledText> mLblName, mLblDesc, mLblTitle, mLblGuide;
    Ref<CountdownLabel> mTime;
    AllianceBuffCellData mData;
};

}  // namespace

void AllianceBuffView::OnBind(Binder& node) {
    node("mTableView", mTableView);
    node("mLblNoBuff", mLblNoBuff);
}

void AllianceBuffView::OnInitializeComponent() {
    Systems().Buff()->AllianceBuffCellDataController().SendAllianceScienceBuffCommand(
        {this, &AllianceBuffView::UpdateView});
}

void AllianceBuffView::UpdateView() {
    const AllianceBuffCellDataController& buffs = Systems().Buff()->AllianceBuffCellDataController();
    mLblNoBuff->SetActive(!buffs.HasActivedBuff());
    RowList rows;
    for (const AllianceBuffCellData& data : buffs.ListAllianceBuffCellData)
        rows.Add<AllianceBuffCell>(data).Height(HeightOf(data));
    ShowRows(mTableView, std::move(rows));
}
