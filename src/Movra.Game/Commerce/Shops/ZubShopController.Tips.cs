namespace Movra.Game;

public partial class ZubShopController
{
    /// <summary>Seconds until the next local midnight.</summary>
    public static int DIAMOND_NOT_TIP_TIME =>
        Math.Max(1, (int)(DeviceClock.Now.Date.AddDays(1) - DeviceClock.Now).TotalSeconds);

    public static bool IsDiamondTipSilenced(EUseDiamondTipFlag purpose) =>
        PlayerPrefsManager.GetInt(SilencedTipKey + purpose) != 0;

    /// <summary>Turns off the confirmation for a purpose until midnight.</summary>
    public static void SilenceDiamondTip(EUseDiamondTipFlag purpose) =>
        PlayerPrefsManager.SetInt(SilencedTipKey + purpose, 1, DIAMOND_NOT_TIP_TIME);
}
