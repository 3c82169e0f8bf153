#include "shop/purchase/PaymentProcessManager.h"

#include "game/core/app/AppStep.h"

#include <algorithm>

using gorvanBase::payment::GXPaymentDispatcher;
using gorvanBase::payment::GXPaymentProduct;
using gorvanBase::payment::GXPaymentPurchase;

namespace pym::payment {

namespace {

constexpr float kPauseBetweenSteps = 0.1f;
constexpr float kPauseBetweenTries = 60;
/// So long the store may take to answer; also to tell how a purchase went, once the player is back.
constexpr float kLongestSilence = 10;
/// The player's time on the store's page, where that lies over the running game.
constexpr float kLongestPayment = 10 * 60;
constexpr int kSilent = -3;
constexpr const char* kSilentText = "the store doesn't answer.";

const AppStep atLaunch(AppMoment::Launch,
                       [] { PaymentProcessManager::getInstance()->restorePaymentProcess(); });
const AppStep atLogin(AppMoment::LoggedIn, [] { PaymentProcessManager::getInstance()->startBGProcess(); });
const AppStep onReturn(AppMoment::Foreground,
                       [] { PaymentProcessManager::getInstance()->resumeBGProcess(); });

GXPaymentDispatcher& store()
{
    return *GXPaymentDispatcher::getInstance();
}

} // namespace

PaymentProcessManager* PaymentProcessManager::getInstance()
{
    static const auto& instance =
        engine::immortal<engine::Ref<PaymentProcessManager>>(engine::make<PaymentProcessManager>());
    return instance;
}

PaymentProcessManager::PaymentProcessManager()
{
    store().setPaymentObserver(this);
}

PaymentProcessManager::~PaymentProcessManager()
{
    if (store().observer() == this) store().setPaymentObserver(nullptr);
}

// --- The player's purchase

bool PaymentProcessManager::attachPaymentProcess(PaymentProcess* process)
{
    if (attached_) return false;
    attached_ = process;
    if (turn_ == Turn::Nobody) pass(Turn::Player);
    return true;
}

void PaymentProcessManager::detachPaymentProcess(PaymentProcess* process)
{
    if (attached_ != process) return;
    attached_ = nullptr;
    if (turn_ == Turn::Player) takeUpAll();
}

void PaymentProcessManager::requestPaymentDetails(const std::vector<std::string>& productIds,
                                                  ProductDetailFetcher fetcher)
{
    fetcher_ = std::move(fetcher);
    store().requestPaymentDetails(productIds);
}

// --- Turns

void PaymentProcessManager::pass(Turn turn)
{
    turn_ = turn; // first, since the store may answer at once
    switch (turn) {
    case Turn::Nobody:
        if (leftBehind_) after<&PaymentProcessManager::tryAgain>(kPauseBetweenTries);
        return;
    case Turn::Check: return store().requestPurchases();
    case Turn::Leftovers: return postNextProcess();
    case Turn::Player: return attached_->letRun();
    }
}

PaymentProcess* PaymentProcessManager::running() const
{
    return turn_ == Turn::Player ? attached_ : turn_ == Turn::Leftovers ? queue_.front().get() : nullptr;
}

// --- Purchases that were cut off

void PaymentProcessManager::startBGProcess()
{
    if (std::exchange(started_, true)) return resumeBGProcess();
    if (turn_ == Turn::Nobody) pass(Turn::Check);
}

void PaymentProcessManager::resumeBGProcess()
{
    if (attached_ && attached_->state() == PaymentState::RequestPaymentWait)
        after<&PaymentProcessManager::stopWaitingForStore>(kLongestSilence);
    refused_.clear();
    if (started_) tryAgain();
}

void PaymentProcessManager::tryAgain()
{
    if (turn_ == Turn::Nobody) takeUpAll();
}

void PaymentProcessManager::stopWaitingForStore()
{
    if (attached_) attached_->stopWaitingForStore();
}

/// The records first: the check has to know which purchases are in hands already.
void PaymentProcessManager::takeUpAll()
{
    leftBehind_ = false;
    const bool someWait = !queue_.empty();
    restorePaymentProcess();
    pass(someWait ? Turn::Leftovers : Turn::Check);
}

void PaymentProcessManager::restorePaymentProcess()
{
    for (const TransactionRecord& record : TransactionTable::unfinished()) {
        const auto isSame = [&](const auto& process) { return process->record().id == record.id; };
        if (std::ranges::any_of(queue_, isSame) || refused_.contains(record.id)) continue;
        if (record.isReceiptLost()) TransactionTable::remove(record.id);
        if (auto process = PaymentBGProcess::restore(record)) queue_.push_back(std::move(process));
    }
}

void PaymentProcessManager::endCheck()
{
    pass(!queue_.empty() ? Turn::Leftovers : attached_ ? Turn::Player : Turn::Nobody);
}

/// The game ended between the store's charge and its answer, or the purchase was made elsewhere.
void PaymentProcessManager::takeUp(const GXPaymentPurchase& purchase)
{
    const std::string& productId = purchase.productIdentifier;
    const auto handles = [&](const std::unique_ptr<PaymentBGProcess>& process) {
        return process->record().productId == productId && process->needsStore();
    };
    if (std::ranges::any_of(queue_, handles)) return;

    TransactionRecord record =
        TransactionTable::newestStarted(productId).value_or(TransactionRecord{.productId = productId});
    if (record.id == 0) record.id = TransactionTable::add(record);
    record.state = RecordState::SuccessReported;
    record.receipt = record.signature = ""; // they come when it's consumed
    // What can't be written down stays safe with the store.
    if (record.id != 0 && TransactionTable::storeReceipt(record))
        queue_.push_back(PaymentBGProcess::restore(record));
}

void PaymentProcessManager::postNextProcess()
{
    after<&PaymentProcessManager::processedBGProcess>(kPauseBetweenSteps);
}

void PaymentProcessManager::processedBGProcess()
{
    if (queue_.front()->proceed()) return postNextProcess();

    const int64_t id = queue_.front()->record().id;
    if (queue_.front()->isRefused())
        refused_.insert(id);
    else
        leftBehind_ |= TransactionTable::has(id);
    queue_.pop_front();
    if (attached_) return pass(Turn::Player); // the others go on after it
    if (!queue_.empty()) return pass(Turn::Leftovers);
    leftBehind_ ? pass(Turn::Nobody) : takeUpAll();
}

// --- What the store says

void PaymentProcessManager::didStartLoadingProductList()
{
    after<&PaymentProcessManager::missProductList>(kLongestSilence);
}

void PaymentProcessManager::missProductList()
{
    didFailLoadingProductList(kSilent, kSilentText);
}

void PaymentProcessManager::didFinishLoadingProductList(const std::vector<GXPaymentProduct>& products)
{
    if (attached_) return attached_->didFinishLoadingProductList(products);
    if (const ProductDetailFetcher fetcher = std::exchange(fetcher_, nullptr)) fetcher(true);
}

void PaymentProcessManager::didFailLoadingProductList(int code, const std::string& message)
{
    if (attached_) return attached_->didFailLoadingProductList(code, message);
    if (const ProductDetailFetcher fetcher = std::exchange(fetcher_, nullptr)) fetcher(false);
}

void PaymentProcessManager::didStartPurchaseProduct()
{
    after<&PaymentProcessManager::stopWaitingForStore>(kLongestPayment);
    if (attached_) attached_->didStartPurchaseProduct();
}

void PaymentProcessManager::didFinishPurchaseProduct(const std::string& productId, const std::string& receipt,
                                                     const std::string& signature)
{
    if (!attached_) return resumeBGProcess(); // nobody has waited so long, but the store's list has it
    attached_->didFinishPurchaseProduct(productId, receipt, signature);
}

void PaymentProcessManager::didFailPurchaseProduct(const std::string& productId, int code,
                                                   const std::string& message)
{
    if (attached_) attached_->didFailPurchaseProduct(productId, code, message);
}

void PaymentProcessManager::didDeferredPurchaseProduct(const std::string& productId)
{
    if (attached_) attached_->didDeferredPurchaseProduct(productId);
}

void PaymentProcessManager::didStartLoadingPurchaseList()
{
    after<&PaymentProcessManager::missPurchaseList>(kLongestSilence);
}

void PaymentProcessManager::missPurchaseList()
{
    didFailLoadingPurchaseList(kSilent, kSilentText);
}

void PaymentProcessManager::didFinishLoadingPurchaseList(const std::vector<GXPaymentPurchase>& purchases)
{
    if (PaymentProcess* process = running()) return process->didFinishLoadingPurchaseList(purchases);
    if (turn_ != Turn::Check) return;
    for (const GXPaymentPurchase& purchase : purchases)
        takeUp(purchase);
    endCheck();
}

void PaymentProcessManager::didFailLoadingPurchaseList(int code, const std::string& message)
{
    if (PaymentProcess* process = running()) return process->didFailLoadingPurchaseList(code, message);
    if (turn_ != Turn::Check) return;
    leftBehind_ = true;
    endCheck();
}

void PaymentProcessManager::didStartConsumePurchase()
{
    after<&PaymentProcessManager::missConsumption>(kLongestSilence);
}

void PaymentProcessManager::missConsumption()
{
    didFailConsumePurchase(kSilent, kSilentText);
}

void PaymentProcessManager::didFinishConsumePurchase(const std::string& productId, const std::string& receipt,
                                                     const std::string& signature)
{
    if (PaymentProcess* process = running()) process->didFinishConsumePurchase(productId, receipt, signature);
}

void PaymentProcessManager::didFailConsumePurchase(int code, const std::string& message)
{
    if (PaymentProcess* process = running()) process->didFailConsumePurchase(code, message);
}

} // namespace pym::payment
