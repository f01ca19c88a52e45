namespace Movra.Game;

/// <summary>
/// Lists the alliance's wonders if <see cref="GlobalManager.IS_NEW_MAP"/> is true. The colour of a buff shows whether
/// it is in effect.
/// </summary>
public class UIStrongestUnionWonder_new_map : UIStrongestUnionWonder
{
    private const string ActiveColour = "[6CD14F]", InactiveColour = "[636363]", InvalidColour = "[A6A7A6]";

    // The buffs that have been counted so far. In the ancient realm, a buff counts only once for each type of wonder.
    private readonly HashSet<(WonderType, string)> m_counted = [];

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, WondersPath);
    }

    protected override void Draw()
    {
        m_counted.Clear();
        base.Draw();
    }

    protected override int GetNextChangeTime(JsonTree wonder) =>
        GetPendingEndTime(wonder) is > 0 and var end ? end : base.GetNextChangeTime(wonder);

    protected override string GetNameSuffix(JsonTree wonder) =>
        wonder.GetInt("isAlone") == 1 ? $" {ActiveColour}({Text("buff_en_effect")})[-]" : "";

    protected override List<string> GetBuffTexts(JsonTree wonder)
    {
        var id = wonder.GetString("wonderId");
        var isAlone = wonder.GetInt("isAlone");
        var type = Wonders.TypeOf(id);
        // Contests don't suspend the buffs of checkpoints. Those of wonders in the ancient realm apply while the
        // player's castle is there.
        var isSuspended = Wonders.IsAncient(id)
            ? !GlobalManager.SELF_IN_ANCIENT
            : type != WonderType.CheckPoint && IsContested(wonder);
        if (type == WonderType.Big)
            return TitleController.GetEffectsDesc(id, isAlone)
                .ConvertAll(text => $"{(isSuspended ? InactiveColour : ActiveColour)}{text}[-]");
        if (type == WonderType.Temple)
            return Wonders.IsAncient(id) ? []
                : [.. Wonders.FormatEffects(Wonders.GetTempleEffects(wonder.GetIntList("buff_ids"))).Take(MaxBuffs)
                    .Select(text => $"{ActiveColour}{text}[-]")];
        var (isPending, isDisconnected) =
            (GetPendingEndTime(wonder) > Now, !isSuspended && wonder.GetInt("inConnect") != 1);
        var colour = isPending ? InvalidColour : isSuspended ? InactiveColour : ActiveColour;
        return
        [
            .. FormatBuffs(TitleController.Occupation, colour, false),
            .. FormatBuffs(TitleController.Border, !isSuspended && isPending ? ActiveColour : isDisconnected
                ? InvalidColour : colour, isDisconnected),
        ];

        List<string> FormatBuffs(int effect, string usualColour, bool isInvalid) =>
        [
            .. TitleController.GetEffectsDescByET(id, out var keys, effect, isAlone).Zip(keys, (text, key) =>
                (!isInvalid && !m_counted.Add((type, key)) && Wonders.IsAncient(id)) is var isRepeat
                && (isRepeat || isInvalid)
                    ? $"{(isRepeat ? InvalidColour : usualColour)}{text} ({Text("buff_invalid")})[-]"
                    : $"{usualColour}{text}[-]"),
        ];
    }

    private static int GetPendingEndTime(JsonTree wonder) =>
        wonder.GetBool("isOccupy") ? 0 : wonder.GetInt("connectBuffTime");
}
