// PersonalDecoProvider's part for festivals: for a time certain decorations are on offer. The player is told once for
// each schedule. Only live servers have such schedules.

#include "app/localization/Lang.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/PlayerModel.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

namespace {

constexpr const char* greetedScheduleKey = "IndividuationFestivalSchedule";
constexpr int32_t festivalPlot = 28000100;

bool IsPlainDecoration(int32_t id) {
    for (int32_t category = 0; category <= static_cast<int32_t>(EnumPersonalCategory::Home); ++category)
        if (id == PersonalDecoProvider::DefaultId(EnumPersonalCategory(category))) return true;
    return false;
}

}  // namespace

void PersonalDecoProvider::ParseInitFestival(const SFSObject& schedule) {
    const int32_t id = schedule.EnsureGetInt("id");
    if (ScheduleId != id) FestivalCfg.Clear();  // or the last festival's decoration would greet him
    ScheduleId = id;
    for (const SFSObject& offer : schedule.GetSFSArray("c").Objects()) {
        const std::string country = offer.EnsureGetUtfString("c");  // empty: for everybody
        if (country.empty() || country == mParentSystem.PlayerInfo.RegisterCountry)
            FestivalCfg.Set(offer.EnsureGetInt("id"), static_cast<int32_t>(offer.EnsureGetLong("e_t") / 1000));
    }
    if (NeedToGuide())
        UIManager::AutoPopManager().AddPop({EnumPopType::FestivalIndividuationGuide,
                                            OnEnterHome,
                                            {this, &PersonalDecoProvider::ShowPopupView},
                                            {this, &PersonalDecoProvider::NeedToGuide}});
}

// A schedule that offers a plain look, too, greets nobody.
bool PersonalDecoProvider::NeedToGuide() const {
    for (const auto& [id, end] : FestivalCfg)
        if (IsPlainDecoration(id)) return false;
    return FestivalDecoration() != 0 && UserDefaultSecured::GetIntForKey(greetedScheduleKey, -1) != ScheduleId;
}

void PersonalDecoProvider::RefreshGuideFlag() const {
    UserDefaultSecured::SetIntForKey(greetedScheduleKey, ScheduleId);
    UserDefaultSecured::Flush();
}

// 0: none is on offer.
int32_t PersonalDecoProvider::FestivalDecoration() const {
    for (const auto& [id, end] : FestivalCfg)
        if (!IsPlainDecoration(id)) return id;
    return 0;
}

std::string PersonalDecoProvider::GetCfgName() const {
    const auto row = IndividuationConfig::GetDataById(FestivalDecoration());
    return row ? Lang::GetString(row->Name) : "";
}

std::string PersonalDecoProvider::GetFestivalGuideContent() const {
    return Lang::GetString("border_schedule_modus1", GetCfgName());  // "Commander, {0} is on offer for a..."
}

int32_t PersonalDecoProvider::GetCfgDay() const {
    const int64_t left = FestivalCfg.Get(FestivalDecoration()) - TimeHelper::GetWorldTimestampInSec();
    return static_cast<int32_t>(left / TimeHelper::ONE_DAY);
}

void PersonalDecoProvider::ShowPopupView() {
    RefreshGuideFlag();
    const auto openDecorations = [this] {
        if (const auto row = IndividuationConfig::GetDataById(FestivalDecoration()))
            mParentSystem.ShowIndividuationView(static_cast<int32_t>(row->Type));
    };
    PlotViewCCB::Open(festivalPlot, {this, openDecorations});
}
