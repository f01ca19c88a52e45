namespace Movra.Game;

/// <summary>Leads new players.</summary>
public class GuideManager : XSmartBehaviour
{
    /// <summary>Goes on with the guides where the player left them.</summary>
    public void InitGuide()
    {
    }
}
