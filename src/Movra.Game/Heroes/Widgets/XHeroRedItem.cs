namespace Movra.Game;

/// <summary>
/// A hero with a checkbox that turns the hero's badges on or off. The screen that contains this widget saves the
/// choice.
/// </summary>
public class XHeroRedItem : XUIBehaviour
{
    private JsonTree m_parentValue = new();

    [NotInTemplate]
    public string heroId { get; private set; } = "";

    private Toggle Switch => xWidget<Toggle>("check_box_bg");

    /// <param name="pValue">Receives the player's choices by hero id, until the screen saves them.</param>
    public void SetParentValue(JsonTree pValue) => m_parentValue = pValue;

    public virtual void SetHeroId(string hId)
    {
        heroId = hId;
        var player = GlobalManager.main_actor!;
        if (player.GetHeroController().GetHeroByID(hId) is not { } hero)
            return;
        xWidget<XHeroHead>("heroHead").SetHead(hero, show_lord: true);
        Switch.SetSilently(m_parentValue.GetBool(hId, player.GetGuideController().GetHeroRedPointOpenState(hId)));
        Switch.Handlers.Clear();
        Switch.Handlers.Add(isOn => m_parentValue[hId] = isOn);
    }

    public bool getState() => Switch.Value;
}
