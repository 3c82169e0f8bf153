#include "server/data/Pages.h"

namespace server {

namespace {

constexpr std::string_view kHead =
    "<!DOCTYPE html><html lang=\"ja\"><meta charset=\"utf-8\"><style>"
    "body { background: #fff8e7; color: #1b1636; font-size: 13px; line-height: 1.6; margin: 0; padding: 10px "
    "14px }"
    "h1 { background: #3a2f78; color: #fff8e7; font-size: 16px; text-align: center; margin: 0 0 10px; "
    "padding: 6px }"
    "h2 { color: #3a2f78; font-size: 14px; border-bottom: 2px solid #ffc53d; margin: 14px 0 4px }"
    "p { margin: 4px 0 } a { color: #8a3fc0; font-weight: bold }"
    ".go { text-align: right }</style><body>";

std::string escape(std::string_view text)
{
    std::string safe;
    for (const char sign : text) {
        switch (sign) {
        case '&': safe += "&amp;"; break;
        case '<': safe += "&lt;"; break;
        case '"': safe += "&quot;"; break;
        case '\n': safe += "<br>"; break;
        default: safe += sign;
        }
    }
    return safe;
}

std::string writeLink(ValueMediator link)
{
    return "<p class=go><a href=\"" + escape(link.getValue(1).asString()) + "\">" +
           escape(link.getValue(size_t{0}).asString()) + "</a></p>";
}

} // namespace

std::string writeSection(std::string_view title, std::string_view text)
{
    const std::string heading = title.empty() ? "" : "<h2>" + escape(title) + "</h2>";
    return heading + "<p>" + escape(text) + "</p>";
}

std::string writePage(ValueMediator page)
{
    return writePage(page, "");
}

std::string writePage(ValueMediator page, std::string_view below, std::string_view above)
{
    std::string html(kHead);
    html += "<h1>" + escape(page.getValue("title").asString()) + "</h1>";
    html += above;
    for (const ValueMediator section : page.getValue("sections")) {
        html += writeSection(section.getValue("title").asString(), section.getValue("text").asString());
        for (const ValueMediator link : section.getValue("links"))
            html += writeLink(link);
    }
    return html.append(below);
}

} // namespace server
