#include "game/league/trainable_net.hpp"

#include <numeric>

namespace qf {

// The derivative of the activation, computed from its output.
static double steepness(double said, Activation how) {
    switch (how) {
        case Activation::tanh: return 1 - said * said;
        case Activation::relu: return said > 0 ? 1 : 0;
        case Activation::leaky_relu: return said > 0 ? 1 : 0.01;
        default: return 1;
    }
}

TrainableNet::TrainableNet(const NetShape& shape)
    : widths_(shape.widths()),
      activation_(from_word<Activation>(shape.activation).value_or(Activation::tanh)) {}

TrainableNet::LayerOutputs TrainableNet::forward(std::span<const double> weights,
                                                 const Observation& seen) const {
    LayerOutputs outputs{{seen.begin(), seen.end()}};
    outputs[0].resize(widths_[0]);
    for (std::size_t layer = 1; layer < widths_.size(); ++layer) {
        const std::vector<double>& in = outputs.back();
        const std::size_t width = widths_[layer];
        const bool last = layer + 1 == widths_.size();
        std::vector<double> out(width);
        for (std::size_t i = 0; i < width; ++i) {
            const double bias = weights[width * in.size() + i];
            const double sum = std::inner_product(in.begin(), in.end(), &weights[i * in.size()], bias);
            out[i] = last ? sum : activated(sum, activation_);
        }
        weights = weights.subspan(width * (in.size() + 1));
        outputs.push_back(std::move(out));
    }
    return outputs;
}

// From the last layer to the first: the error of each neuron is passed on to those before it.
void TrainableNet::backpropagate(std::span<const double> weights, const LayerOutputs& outputs,
                                 const PolicyNet::Output& wanted, std::span<double> gradient) const {
    std::vector<double> blame(wanted.begin(), wanted.end());
    std::size_t end = weights.size();
    for (std::size_t layer = widths_.size() - 1; layer > 0; --layer) {
        const std::vector<double>& in = outputs[layer - 1];
        const std::size_t begin = end - blame.size() * (in.size() + 1);
        std::vector<double> before(in.size());
        for (std::size_t i = 0; i < blame.size(); ++i) {
            const double* row = &weights[begin + i * in.size()];
            double* slope = &gradient[begin + i * in.size()];
            for (std::size_t j = 0; j < in.size(); ++j) {
                slope[j] += blame[i] * in[j];
                before[j] += blame[i] * row[j];
            }
            gradient[begin + blame.size() * in.size() + i] += blame[i];
        }
        if (layer > 1)
            for (std::size_t j = 0; j < in.size(); ++j) before[j] *= steepness(in[j], activation_);
        blame = std::move(before);
        end = begin;
    }
}

}
