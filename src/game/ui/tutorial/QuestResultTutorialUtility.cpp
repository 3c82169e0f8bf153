/*
 * Gives the lines of the tutorial on the quest result by id, and puts them into the guide's box;
 * input and the order of messages are left to the caller.
 */
#include "game/ui/tutorial/QuestResultTutorialUtility.h"

#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"

namespace QuestResultTutorialUtility {

const char* getMessage(kResultTutorialMessageId id)
{
    // Without a default case, a compiler can warn when a new id has no text here.
    switch (id) {
    case kWhatIsMvp: return "「MVP」ってのは全バトルで\n撃破数が一番多かった\nユニットの事だ！";
    case kThisIsMvp: return "今回はコイツが最も貢献度が\n高かったってわけだな！";
    case kExperience: return "クリアするとユニットが\n「経験値」を獲得できるぜ！";
    case kMvpExperience: return "MVPになったユニットは\n多く経験値を獲得\nできるってわけだ！";
    case kItems: return "バトル中に拾った\nアイテムだ！";
    case kItemsUse:
        return "クエストをクリアしたら\n入手できるんだぜ！\nユニットの「限界突破」\n"
               "に必要なアイテムだからよ！\nよく覚えておきな！";
    case kUnits: return "こっちはバトル中に拾った\nユニットだ！";
    case kUnitsKept: return "こっちもクエストをクリアしたら\n入手できるんだぜ！";
    case kFriendRequest:
        return "クエストを共に戦った仲間には\nフレンド申請ができるッ！\n"
               "フレンドになっておくと\nいい事があるぜ！";
    }
    // Reached only by a value that has no case, such as a number cast to the enum.
    return nullptr;
}

engine::Ref<engine::Sprite> createMessageBox(kResultTutorialMessageId id, bool grows, bool hasNextMark,
                                             engine::Point foot)
{
    const char* text = getMessage(id);
    // Must come before the box is built, as Message keeps a std::string, which can't be made from
    // a null pointer. The caller gets null in turn.
    if (!text) return nullptr;
    return Guide::createBox(
        {text, foot, grows ? Guide::Entrance::Grow : Guide::Entrance::None, hasNextMark, Anchor::kFoot});
}

} // namespace QuestResultTutorialUtility
