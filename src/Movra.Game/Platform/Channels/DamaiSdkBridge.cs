/*
 * Follows PelmoSdkBridge throughout, except that HasExitDialog is false.
 */
namespace Movra.Game;

public sealed class DamaiSdkBridge : PelmoSdkBridge
{
    public static DamaiSdkBridge instance => GetOrCreate<DamaiSdkBridge>();

    protected override bool HasExitDialog => false;
}
