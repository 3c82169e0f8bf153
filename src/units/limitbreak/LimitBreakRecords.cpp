#include "units/limitbreak/LimitBreakRecords.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"

LimitBreakNeeds LimitBreakNeeds::read(JSON::Value json)
{
    LimitBreakNeeds needs;
    for (JSON::Value material : json.getValue("materials")) {
        LimitBreakerInfo stone;
        const JSON::FieldReader read(material);
        read("material_id", stone.limitBreakerId);
        read("material_name", stone.name);
        read("current_material_quantity", stone.quantity);
        read("sp_campaign", stone.spCampaign);
        read("exchangeable", stone.exchangeable);
        needs.materials.push_back({stone, JSON::getInteger32(material, "need_material_quantity")});
    }
    needs.canLimitBreak = JSON::getNumber(json, "can_limit_break") == 1;
    GameStruct::createUserCardInfo(json.getValue("after_master_user_card"), needs.after);
    return needs;
}

LimitBreakResult LimitBreakResult::read(JSON::Value json)
{
    LimitBreakResult result;
    GameStruct::createUserCardInfo(json.getValue("before_master_user_card"), result.before);
    GameStruct::createUserCardInfo(json.getValue("after_master_user_card"), result.after);
    for (JSON::Value material : json.getValue("materials"))
        result.materialIds.insert(JSON::getInteger32(material, "material_id"));
    result.rings = JSON::getInteger32(json, "got_ring_quantity");
    return result;
}
