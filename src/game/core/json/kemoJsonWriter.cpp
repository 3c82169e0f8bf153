#include "game/core/json/kemoJsonWriter.h"

#include "framework/core/json/Generator.h"

#include <charconv>

using gorvanBase::Data::yajlJson::Generator;

namespace kemoJson {

namespace {

/// One step of a path: a member's name, or an element's index in brackets.
struct Step {
    std::string_view name;
    size_t index = 0;
    bool isIndex = false;
};

/// Takes the next step off the path.
Step nextStep(std::string_view& path)
{
    Step step;
    if (path.starts_with('[')) {
        step.isIndex = true;
        std::from_chars(path.data() + 1, path.data() + path.size(), step.index);
        path.remove_prefix(std::min(path.find(']'), path.size() - 1) + 1);
    } else {
        step.name = path.substr(0, path.find_first_of(".["));
        path.remove_prefix(step.name.size());
    }
    if (path.starts_with('.')) path.remove_prefix(1);
    return step;
}

} // namespace

kemoJsonWriter::Node& kemoJsonWriter::at(std::string_view path)
{
    Node* node = path.starts_with('[') ? &array_ : &object_;
    while (!path.empty()) {
        const Step step = nextStep(path);
        if (!step.isIndex) {
            node->kind = Node::Kind::Object;
            node = &node->members.try_emplace(std::string(step.name)).first->second;
            continue;
        }
        node->kind = Node::Kind::Array;
        if (step.index >= node->elements.size()) {
            // What is skipped is of the kind that follows here: later values go into it.
            Node skipped;
            if (!path.empty()) skipped.kind = path.starts_with('[') ? Node::Kind::Array : Node::Kind::Object;
            node->elements.resize(step.index + 1, skipped);
        }
        node = &node->elements[step.index];
    }
    return *node;
}

void kemoJsonWriter::set_value_str(std::string_view path, std::string_view text)
{
    at(path) = {.kind = Node::Kind::Text, .text = std::string(text)};
}

void kemoJsonWriter::set_value_num(std::string_view path, int64_t number)
{
    at(path) = {.kind = Node::Kind::Number, .number = number};
}

void kemoJsonWriter::set_value_bool(std::string_view path, bool value)
{
    at(path) = {.kind = Node::Kind::Boolean, .number = value};
}

void kemoJsonWriter::set_value_null(std::string_view path)
{
    at(path) = {};
}

void kemoJsonWriter::write(const Node& node, Generator& out)
{
    switch (node.kind) {
    case Node::Kind::Null: out.addValue(); break;
    case Node::Kind::Text: out.addValue(node.text); break;
    case Node::Kind::Number: out.addValue(node.number); break;
    case Node::Kind::Boolean: out.addValue(node.number != 0); break;
    case Node::Kind::Object:
        out.openObject();
        for (const auto& [name, member] : node.members) {
            out.addKey(name);
            write(member, out);
        }
        out.closeObject();
        break;
    case Node::Kind::Array:
        out.openArray();
        for (const Node& element : node.elements)
            write(element, out);
        out.closeArray();
        break;
    }
}

std::string kemoJsonWriter::get_jsondata() const
{
    const Node& root = object_.kind == Node::Kind::Object ? object_ : array_;
    if (root.kind == Node::Kind::Null) return {};
    Generator out;
    write(root, out);
    return out.getBuffer();
}

} // namespace kemoJson
