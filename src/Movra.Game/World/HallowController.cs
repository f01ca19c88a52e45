namespace Movra.Game;

/// <summary>The player's hallows.</summary>
public class HallowController : XActorBehaviour
{
    /// <summary>Sets when the special effect of a hallow is free again.</summary>
    public void SetHallowNextUseTime(string id, int useTime)
    {
        if (Object.GetPropController()!.GetSubJsonTree("lord.hallows.list." + id) is { } hallow)
            hallow.SetInt("u_t", useTime);
        else
            Log.Error("error use " + id);
    }

    /// <summary>Applies the effects of a hallow that the player has got.</summary>
    public void addHallowData(string id)
    {
    }

    /// <summary>Withdraws the effects of a hallow that the player has lost.</summary>
    public void removeHallowData(string id)
    {
    }
}
