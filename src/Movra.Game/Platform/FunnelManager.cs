namespace Movra.Game;

/// <summary>Tells the analytics service how far players get. No service is connected on the desktop.</summary>
public static class FunnelManager
{
    public static void SvipLogin(int svipLv)
    {
    }

    public static void BuildUpLv(string build_id, int lv)
    {
    }
}
