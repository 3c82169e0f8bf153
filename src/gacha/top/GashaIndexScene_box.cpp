#include "gacha/top/GashaIndexScene.h"

void GashaIndexScene::showBoxGashaDetail() {}
void GashaIndexScene::showBoxGashaResetConfirmDialog() {}
void GashaIndexScene::showBoxGashaHowto() {}
void GashaIndexScene::showBoxGashaAutoResetAnnounce() {}
