/*
 * Chooses the four border pictures and hands them to the shared GXBorder. Both ways of choosing
 * end in setFiles, and a step at launch makes the first choice.
 */
#include "game/ui/layer/FillBlankUtil.h"

#include "framework/ui/GXBorder.h"
#include "game/core/app/AppStep.h"
#include "game/core/util/UtilFunc.h"

using gorvanBase::GXBorder;

void FillBlankUtil::initialize()
{
    if (UtilFunc::needsHigherBorder())
        setFiles("global_none_top_full.png", "global_none_under_full.png", "global_none_left_full.png",
                 "global_none_right_full.png");
    else
        changeBelt(kPlain);
    // Comes after the choice, so the border has its pictures before it's registered for drawing.
    GXBorder::shared().registerDraw();
}

void FillBlankUtil::setFiles(const std::string& top, const std::string& bottom, const std::string& left,
                             const std::string& right)
{
    GXBorder& border = GXBorder::shared();
    border.setPicture(GXBorder::kTop, top);
    border.setPicture(GXBorder::kBottom, bottom);
    border.setPicture(GXBorder::kLeft, left);
    border.setPicture(GXBorder::kRight, right);
    // One reload after all four names are set, instead of one for each side.
    border.reloadTextures();
}

void FillBlankUtil::changeBelt(kFillBlankBeltType type)
{
    // The pictures for kOrnament; the other types replace them below. Top and bottom are the same
    // for all types.
    const char* left = "global_left_full.png";
    const char* right = "global_right_full.png";
    if (type == kBlack) {
        left = "global_none_left_full_black.png";
        right = "global_none_right_full_black.png";
    } else if (type == kPlain) {
        left = "global_none_left_full.png";
        right = "global_none_right_full.png";
    }
    setFiles("all_top@2x.png", "all_under@2x.png", left, right);
}

static const AppStep belts(AppMoment::Launch, &FillBlankUtil::initialize);
