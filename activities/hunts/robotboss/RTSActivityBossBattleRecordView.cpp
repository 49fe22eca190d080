/*
 * Shows the reports of fights against a boss in an alert, one cell for each record. Open asks the
 * container of the campaign's layer for them, and ShowRecords, given along as the callback, reads
 * ListRecords from that container once it is called. The coloured text of a line is already made
 * in BattleRecordModel, so a cell just displays it.
 */
#include "activities/hunts/robotboss/RTSActivityBossBattleRecordView.h"

#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/ViewParts.h"

namespace RobotBoss {

namespace {

class RTSActivityBossBattleRecordCell : public UIItem {
public:
    void Binding(const Ref<BattleRecordModel>& record) { mText->SetText(record->RichText); }

private:
    void OnBind(Binder& node) override { node("mlblDesc", mText); }
    Ref<UIRichText> mText;
};

}  // namespace

void RTSActivityBossBattleRecordView::Open(EnumRTSGameType gameType, const std::string& newYearBoss) {
    const Ref<RTSActivityBossBattleRecordView> view = OpenAlert<RTSActivityBossBattleRecordView>();
    if (gameType == EnumRTSGameType::RTS_WORLD_BOSS_ATTACK)  // the new year's bosses push no reports
        MessageBroker::Receive<RTSActivityBossReportsRefresh>({view, &RTSActivityBossBattleRecordView::ShowRecords})
            .AddTo(view->Disposables());
    RTSZoneLayer::Find()->ActivityBossContainer->SendReportCmd({view, &RTSActivityBossBattleRecordView::ShowRecords},
                                                               gameType, newYearBoss);
}

void RTSActivityBossBattleRecordView::OnBind(Binder& node) {
    node("m_lblDesc", mText)("m_layerContent/Viewport/Content", mRecords);
}

// Hidden until ShowRecords has run, so that the hint for an empty list doesn't appear while the
// answer is still awaited.
void RTSActivityBossBattleRecordView::OnInitializeComponent() { mText->SetActive(false); }

void RTSActivityBossBattleRecordView::ShowRecords() {
    const RefList<BattleRecordModel>& records = RTSZoneLayer::Find()->ActivityBossContainer->ListRecords;
    mText->SetActive(records.empty());
    ShowItems<RTSActivityBossBattleRecordCell>(mRecords, records);
}

}  // namespace RobotBoss
