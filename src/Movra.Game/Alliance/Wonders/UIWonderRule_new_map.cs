namespace Movra.Game;

/// <summary>
/// Explains the rules for any kind of wonder if <see cref="GlobalManager.IS_NEW_MAP"/> is true, also in the ancient
/// realm.
/// </summary>
public class UIWonderRule_new_map : UIWonderRule
{
    protected override WonderType Kind => Wonders.TypeOf(wonderID);

    protected override string PeriodTable => GlobalManager.IS_ANCIENT ? "ancient_wonder_time" : base.PeriodTable;

    protected override IEnumerable<(string Name, string Effects)> WonderEffects => Kind != WonderType.Temple
        ? base.WonderEffects.Where(static power => power.Effects != "")
        : Args.SubTree("wonderData").Keys.Select(temple => (
            Wonders.GetNameAndPosition(temple),
            string.Join('\n',
                Wonders.FormatEffects(Wonders.GetTempleEffects(Args.GetIntList("wonderData." + temple))))));

    protected override void UpdateDescription()
    {
        if (Wonders.Row(wonderID).GetString("desc_key") is { Length: > 0 } description)
            SetText("Tip1", Text(description));
        if (Kind == WonderType.CheckPoint)
            SetActive("Periods", false);
        SetActive("Tip2", false);
    }
}
