/*
 * Follows PelmoSdkBridge throughout, except that HasExitDialog is false.
 */
namespace Movra.Game;

public sealed class AybtSdkBridge : PelmoSdkBridge
{
    public static AybtSdkBridge instance => GetOrCreate<AybtSdkBridge>();

    protected override bool HasExitDialog => false;
}
