namespace Movra.Game;

/// <summary>Revives the fallen.</summary>
public class ZubChurchController : XActorBehaviour
{
    /// <summary>How many of each kind can be called back.</summary>
    public Dictionary<string, int> SoulSoldierList => Object.GetPropController()!.GetSubJsonTree("churchView.soul_list") is { } souls
        ? souls.GetKeys().Where(kind => souls.GetInt(kind) != 0).ToDictionary(static kind => kind, kind => souls.GetInt(kind))
        : [];
}
