/*
 * Converts lists of records to XML and back, driven by the field descriptions of their type. Each
 * value passes through the asset text format on its way, so a field's own type does the conversion
 * in both directions. Writing and reading both walk the same field list and match elements by
 * name.
 */
#include "platform/services/Xml.h"

#include <pugixml.hpp>
#include <sstream>

#include "platform/assets/AssetFiles.h"

namespace platform::detail {

namespace {

// Recurses to the root type first, so inherited fields come before the type's own.
List<Field> allFields(const Type& type) {
  List<Field> fields = type.base ? allFields(*type.base) : List<Field>();
  fields.addAll(type.fields);
  return fields;
}

// A field's value is the same text as in the game's own assets, but without quotes.
std::string valueText(const Field& field, const void* record) {
  AssetWriter writer;
  field.type->write(field.in(const_cast<void*>(record)), writer);
  std::string written = writer.take();
  return written.starts_with('"') ? AssetFile::parse(field.name, written)->content().text() : written;
}

void setValue(const Field& field, void* record, const std::string& value) {
  // Text must get its quotes back before parsing: the value 12 of a text field becomes "12", while
  // a float field parses the bare 12.
  bool quoted = field.type->name != valueType<float>().name && field.type->name != valueType<bool>().name;
  AssetWriter writer;
  writer.text(value);
  field.type->read(field.in(record), AssetFile::parse(field.name, quoted ? writer.take() : value)->content());
}

}  // namespace

std::string writeXml(const Type& type, const std::vector<const void*>& records) {
  pugi::xml_document document;
  pugi::xml_node list = document.append_child(("ArrayOf" + type.name).c_str());
  for (const void* record : records) {
    pugi::xml_node node = list.append_child(type.name.c_str());
    for (const Field& field : allFields(type))
      node.append_child(field.name).text().set(valueText(field, record).c_str());
  }
  std::ostringstream text;
  document.save(text, "  ");
  return text.str();
}

void readXml(const Type& type, std::string_view xml, const std::function<void*()>& nextRecord) {
  pugi::xml_document document;
  // Keep whitespace, even in a value that consists only of it.
  auto parsed = document.load_buffer(xml.data(), xml.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
  // Nothing has been added to the caller's list yet when either of these checks throws.
  if (!parsed)
    throw Error("damaged XML near character " + text(static_cast<int>(parsed.offset)) + ": " + parsed.description());
  pugi::xml_node list = document.document_element();
  if (list.name() != "ArrayOf" + type.name)
    throw Error("this XML holds <" + std::string(list.name()) + ">, not a list of " + type.name);

  // Elements with another name are skipped.
  for (pugi::xml_node node : list.children(type.name.c_str())) {
    // Each record is filled before the next is requested, so its pointer needn't survive the
    // list's growth.
    void* record = nextRecord();
    for (const Field& field : allFields(type))
      if (pugi::xml_node value = node.child(field.name)) setValue(field, record, value.text().get());
  }
}

}  // namespace platform::detail
