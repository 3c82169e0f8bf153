#pragma once

#include "units/breakskill/AntiAreaSkillSteps.h"
#include "units/growth/GrowthListScreen.h"
#include "units/sprite/UnitAntiAreaSkillSpriteCreater.h"

/// Where units learn their break skills, which save them from the harm of an area, and raise them.
class UnitAntiSkillScene : public GrowthListScreen {
public:
    UnitAntiSkillScene();
    void initScene() override;

private:
    void requestAntiAreaSkillUnits();
    void showUnits(JSON::Value answer);
    void addUnits(bool inCoins) override;
    void forgetChoice() override;

    /// Asks for the steps of one of the chosen unit's skills.
    void requestAntiAreaSkillDataSet(int tab, void (UnitAntiSkillScene::*then)());
    void moveUnitTableToConfirmSub();
    void createConfirmLayer();
    void updateConfirmLayer();
    void changeSceneToUnitAntiSkillResult(int levels);
    void httpRefusedCallback(const Refusal& refusal) override;

    /// Whose page an exchange of items leads back to; 0 for nobody.
    static inline int64_t sLastUserCardId = 0;
    static inline int sTab = 0; ///< the skill that the page shows, also after the exchange

    Units units_; ///< that can grow
    std::vector<AntiAreaSkillGrowth> growth_;
    UserCardInfo unit_; ///< the chosen one
    AntiAreaSkillSteps steps_;
};
