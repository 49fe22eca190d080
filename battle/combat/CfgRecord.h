#pragma once
// Pointers to records of the battle's config (RTSCfgFile.h). A record stays valid while it is held, even if the config
// is loaded again.

#include <memory>

class RTSCfgContainers;
class RTSEffect;
struct RTSCfgEffect;
struct RTSCfgPassiveAbility;
struct RTSCfgUnit;
struct RTSCfgUpgrade;
struct RTSCfgWeapon;

template <class Record>
using CfgRecord = std::shared_ptr<const Record>;
