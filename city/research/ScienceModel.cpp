/*
 * Fills research models from a server reply and finds them by id. The collection keeps them twice,
 * as the list from the reply and as a map that points to the same models, so both have to be
 * rebuilt together.
 */
#include "city/research/ScienceModel.h"

#include "app/localization/Lang.h"

void ScienceModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    ItemId = data.EnsureGetUtfStringAsInt("itemId", ItemId);
    MaxLv = data.EnsureGetUtfStringAsInt("max_lv", MaxLv);
    TimeResearch = data.EnsureGetUtfStringAsInt("time_research", TimeResearch);
    data.TakeSeconds("cd", FinishTime);
    data.Take("level", Level).Take("para1", Para1).Take("para2", Para2).Take("nextPara2", NextPara2);
    data.Take("l1", DescParam).Take("points1_research", Points1Research).Take("points2_research", Points2Research);
    data.Take("research_need", ResearchNeed).Take("science_condition", ScienceCondition);
    data.Take("building_condition", BuildCondition);
    // Looked up last, since it needs the id read above.
    Config = ScienceConfig::GetDataById(ItemId);
}

// Empty if the table has no row for this id.
std::string ScienceModel::GetName() const { return Config ? Lang::GetString(Config->Name) : ""; }

Ptr<ScienceModel> ScienceModelCollection::Find(int32_t id) const {
    const auto found = mById.find(id);
    return found == mById.end() ? nullptr : found->second;
}

void ScienceModelCollection::ParseScience(const SFSObject& data) {
    if (!data || !data.GetData("science").Is<SFSArray>()) return;
    // Cleared before the list is refilled, as its raw pointers don't keep the old models alive. If
    // an id came twice, emplace below would keep the first.
    mById.clear();
    data.Take("science", mSciences);
    mById.reserve(mSciences.size());
    for (const Ref<ScienceModel>& model : mSciences) mById.emplace(model->ItemId, model.Raw());
}
