/*
 * Takes its whole channel behaviour from PelmoSdkBridge and adds only the instance.
 */
namespace Movra.Game;

public sealed class AyouxibtSdkBridge : PelmoSdkBridge
{
    public static AyouxibtSdkBridge instance => GetOrCreate<AyouxibtSdkBridge>();
}
