/*
 * Shows a row for each entry that the watchtower handler supplies, or a message when there are
 * none. The view asks the handler for its rows on opening and again whenever the number of enemies
 * changes. Each row works on its own copy of the data, and a ticking one updates its bar and
 * countdown from the world clock every second.
 */
#include "worldmap/marches/WatchtowerView.h"

#include "city/operations/BuildOperationSystem.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/WorldMapEnemyController.h"

namespace {

BuildOperationWatchtowerHandler& Watchtower() { return Systems().BuildOperation()->WatchtowerHandler; }

class EnemyInfoCell : public UIItem {
public:
    EnemyInfoCell() { SetAsset("watchtowerview"); }

    void Binding(const EnemyInfoCellData& data) {
        mData = data;
        mPlayerHead->SetPlayerInfo(data.Model->Uid, data.Model->PicVer);
        m_nameLabel->SetText(data.Name);
        // TitleLabel0, when filled, takes the place of the time text.
        m_timeLabel->SetText(data.TitleLabel0.empty() ? data.TimeLabel : data.TitleLabel0);
        m_timeLabel->SetColorOverride(data.IsWarning ? EnumTextStyleColorOverride::Warning
                                                     : EnumTextStyleColorOverride::None);
        // A row that isn't ticking returns below without touching the bar again, so it has to be
        // reset here.
        m_bar->SetValue(0);
        m_bar_time->SetText(data.ProgressBarStr);
        if (!data.IsTicking) return;
        Timer::Every(1, {this, &EnemyInfoCell::UpdateCellInfo}).AddTo(WhileBound());
        // Fills the countdown at once instead of leaving it to the timer.
        UpdateCellInfo();
    }

private:
    void OnBind(Binder& node) override {
        node("player_head", mPlayerHead);
        node("Texts/m_nameLabel", m_nameLabel);
        node("Texts/m_timeLabel", m_timeLabel);
        node("Texts/m_bar", m_bar);
        node("Texts/m_bar/m_bar_time", m_bar_time);
        node("m_watchBtn", [this] { Watchtower().ShowEnemyDetailInfo(mData); });
    }

    void UpdateCellInfo() {
        const int64_t remain =
            std::max<int64_t>(mData.Model->ArrivalTime / 1000 - TimeHelper::GetWorldTimestampInSec(), 0);
        // With 30 seconds left of a 120-second march the bar stands at 0.75. Once the arrival has
        // passed, the remainder is held at 0 and the bar is full. The divisor is at least 1, so a
        // march shorter than a second can't divide by zero.
        m_bar->SetValue(1 - double(remain) / double(std::max<int64_t>(mData.Model->MarchTime / 1000, 1)));
        m_bar_time->SetText(TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(remain)));
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> m_nameLabel, m_timeLabel, m_bar_time;
    Ref<Slider> m_bar;
    EnemyInfoCellData mData;
};

}  // namespace

void WatchtowerView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115138));
}

void WatchtowerView::OnBind(Binder& node) { node("m_infolist", m_infolist)("m_msgLabel", m_msgLabel); }

void WatchtowerView::OnInitializeComponent() {
    const auto& enemies = Systems().WorldMap()->EnemyController().Enemies;
    // Only a change in the number of enemies rebuilds the rows.
    enemies.ObserveCountChanged().Subscribe({this, [this] { SetWatchingInfo(); }}).AddTo(Disposables());
    SetWatchingInfo();
}

void WatchtowerView::SetWatchingInfo() {
    const std::vector<EnemyInfoCellData> rows = Watchtower().GetEnemyInfoCellDataList();
    ShowRows<EnemyInfoCell>(m_infolist, rows);
    m_msgLabel->SetActive(rows.empty());
}
