// Lists of flat records as XML text: one element for each record, and in it one for each of its fields.
//
//   std::string xml = toXml(packages);
//   List<Package> packages = fromXml<Package>(xml);
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/scene/Description.h"

namespace platform {

namespace detail {
std::string writeXml(const Type& type, const std::vector<const void*>& records);
void readXml(const Type& type, std::string_view xml, const std::function<void*()>& nextRecord);
}  // namespace detail

// Records of the type Package stand in an element "ArrayOfPackage".
template <class Record>
std::string toXml(const List<Record>& records) {
  std::vector<const void*> each;
  for (const Record& record : records) each.push_back(&record);
  return detail::writeXml(Record::staticType(), each);
}

// Throws an Error if the text is damaged or holds another record type. Missing fields keep their defaults.
template <class Record>
List<Record> fromXml(std::string_view xml) {
  List<Record> records;
  detail::readXml(Record::staticType(), xml, [&] { return &records.emplace_back(); });
  return records;
}

}  // namespace platform
