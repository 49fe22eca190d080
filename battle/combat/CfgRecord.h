#pragma once
// Records of the battle's config (RTSCfgFile.h), for those who only hold them. One stays while somebody does, also when
// the config is loaded again.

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
