#pragma once
// What others need of the events that show heroes, until those have folders of their own.

#include "activities/framework/GameActivity.h"

// Lends the anniversary's pool of heroes its name, picture and rules.
class ActivityLinkRecruitActivity : public GameActivity<SkinActivityInfoV2> {};
