/*
 * Pays only after PayController calls back for the "i4" order, ignoring the callback's argument.
 */
namespace Movra.Game;

public sealed class I4SdkBridge : ServerOrderBridge
{
    public static I4SdkBridge instance => GetOrCreate<I4SdkBridge>();

    protected override void Purchase(JsonTree order) => PayController.CreateEmptyOrder(order, "i4", _ => pay(order));
}
