#pragma once

constexpr float TabletScale = 0.811f;  // for parts laid out for a phone, as a tablet's screen is less high
