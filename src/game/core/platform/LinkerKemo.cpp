/*
 * Builds the addresses of outside pages from settings and the game server's address, and opens
 * each through linkToUrl(). The support page also carries what parseFaqParams() stored, so that
 * has to run before linkToFaq().
 */
#include "game/core/platform/LinkerKemo.h"

#include "framework/platform/SystemDispatchers.h"
#include "game/core/settings/GameData.h"

namespace {

struct FaqParams {
    std::string uid, dt, tm, rid;
};
// Shared by the whole process and replaced as a whole by each parse, so values of two answers
// don't mix.
FaqParams faq;

std::string setting(const char* name)
{
    return Deployment::get().service(name);
}

} // namespace

void LinkerKemo::linkToUrl(const std::string& address)
{
    gorvanBase::execUrlScheme(address);
}

void LinkerKemo::linkToRecommendApp()
{
    linkToUrl("market://search?q=pub:" + setting("publisher"));
}

void LinkerKemo::linkToHomePage()
{
    linkToUrl(setting("home_page"));
}

void LinkerKemo::linkToTopic()
{
    linkToUrl(GameData::getInstance().toAppUrl("/ext_information"));
}

void LinkerKemo::linkToFaq()
{
    std::string address = setting("faq_host") + "/contact/faq_list/1467";
    // Only the uid is tested: while it's empty, the page opens without any parameters.
    if (!faq.uid.empty())
        address += "?link=" + setting("faq_link") + "&user_id=" + faq.uid + "&dt=" + faq.dt +
                   "&tm=" + faq.tm + "&rid=" + faq.rid;
    linkToUrl(address);
}

void LinkerKemo::parseFaqParams(gorvanBase::Data::yajlJson::ValueMediator json)
{
    faq = {json.getValue("uid").asString(), json.getValue("dt").asString(), json.getValue("tm").asString(),
           json.getValue("rid").asString()};
}
