#include "gacha/top/GashaIndexScene.h"

void GashaIndexScene::gashaDetailButtonCallback(GashaAttributeUtil::MenuItem*) {}
void GashaIndexScene::preCreateGashaInfoPopupCallback() {}
void GashaIndexScene::createHelpBonusCallback() {}
void GashaIndexScene::createHelpBeginnersGashaCallback() {}
void GashaIndexScene::createHelpTrialCallback() {}
void GashaIndexScene::createHelpTrialNarrowCallback() {}
void GashaIndexScene::createHelpFixedBonusCallback() {}
void GashaIndexScene::createHelpGashaPackBonusCallback(engine::MenuItem*) {}
void GashaIndexScene::didTapCeeLoDetail() {}
void GashaIndexScene::didTapCeeLoHelp() {}
void GashaIndexScene::showTokushoButton() {}
