#include "poker/data/config/GradedData.h"

#include <limits>
#include <stdexcept>

#include "core/data/IExternalizableObject.h"

namespace poker {

GradedData::GradedData(const rt::Value& list, const rt::Class* record) {
  if (list.isEmpty()) throw std::invalid_argument("null reference");
  if (!list.list()) throw std::invalid_argument("not array");
  for (size_t i = 0; i < list.size(); i += 2) {
    rt::Value data = list.at(i + 1);
    if (record && i + 1 < list.size()) {
      rt::Ref<rt::Object> made = record->create();
      if (auto* reader = dynamic_cast<core::IExternalizableObject*>(made.get())) reader->readExternal(data);
      data = made;
    }
    steps_.push_back({list.at(i).toNumber(), std::move(data)});
  }
}

std::vector<double> GradedData::getAllGrades() const {
  std::vector<double> grades;
  for (const Step& step : steps_) grades.push_back(step.grade);
  return grades;
}

rt::Value GradedData::getDataByGrade(double grade) const {
  for (const Step& step : steps_) {
    if (step.grade == grade) return step.data;
  }
  return {};
}

double GradedData::resolveGrade(double value) const {
  if (steps_.empty()) return std::numeric_limits<double>::quiet_NaN();
  for (size_t i = 0; i < steps_.size(); ++i) {
    if (value >= steps_[i].grade && (i + 1 == steps_.size() || value < steps_[i + 1].grade)) return steps_[i].grade;
  }
  return steps_.front().grade;
}

}  // namespace poker
