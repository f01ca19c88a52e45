namespace Movra.Game;

/// <summary>
/// A hero with a checkbox that turns the hero's badges on or off. The screen that contains this widget saves the
/// choice.
/// </summary>
public class XHeroRedItem : XUIBehaviour
{
    private JsonTree m_choices = new();

    [NotInTemplate]
    public string heroId { get; private set; } = "";

    private Toggle Checkbox => xWidget<Toggle>("check_box_bg");

    /// <param name="choices">Collects the player's choices by hero id. The screen that contains this widget saves
    /// them.</param>
    public void SetParentValue(JsonTree choices) => m_choices = choices;

    public virtual void SetHeroId(string id)
    {
        heroId = id;
        var player = GlobalManager.main_actor!;
        if (player.GetHeroController().GetHeroByID(id) is not { } hero)
            return;
        xWidget<XHeroHead>("heroHead").SetHead(hero, show_lord: true);
        Checkbox.SetSilently(m_choices.GetBool(id, player.GetGuideController().GetHeroRedPointOpenState(id)));
        Checkbox.Handlers.Clear();
        Checkbox.Handlers.Add(isOn => m_choices[id] = isOn);
    }

    public bool getState() => Checkbox.Value;
}
