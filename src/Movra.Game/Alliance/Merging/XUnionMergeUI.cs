/*
 * Keeps the records of both alliances and two independent choices, the leader and the name, each
 * stored as the side "apply" or "receive". A derived screen calls ShowMerger first, which fills
 * both cards and sets the choices; before that, the properties find no records. Taps go through
 * Select, SetLocked changes the lock, and both redraw with UpdateSelectedData. Derived classes
 * read the result from LeadingUnion and UnionWithKeptName.
 */
namespace Movra.Game;

/// <summary>
/// Base class of the merger screens. It compares the two alliances and stores whose leader and whose name the merged
/// alliance will have.
/// </summary>
public abstract class XUnionMergeUI : XUnionUI
{
    /// <summary>
    /// These words are keys of the merger record and also the last part of the widget paths, so the
    /// data and the layout both depend on them.
    /// </summary>
    private const string Applicant = "apply", Receiver = "receive";
    private const int Temple = 4, Checkpoint = 5;

    private static readonly string[] s_sides = [Applicant, Receiver];

    private JsonTree m_unions = [];
    private string m_selectLeader = Applicant;
    private string m_selecrUnionData = Applicant;
    private bool m_isLocked;

    protected JsonTree ApplicantUnion => GetUnion(Applicant);

    protected JsonTree ReceiverUnion => GetUnion(Receiver);

    /// <summary>The alliance whose leader will lead the merged alliance.</summary>
    protected JsonTree LeadingUnion => GetUnion(m_selectLeader);

    /// <summary>The alliance whose name and tag the merged alliance keeps.</summary>
    protected JsonTree UnionWithKeptName => GetUnion(m_selecrUnionData);

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var side in s_sides)
        {
            // The loop variable is new in each pass, so a tap handler keeps its own side.
            OnTap("ContainerUnionLeader/" + side, () => Select(ref m_selectLeader, side));
            OnTap("ContainerUnionData/" + side, () => Select(ref m_selecrUnionData, side));
        }
    }

    /// <param name="unions">Contains the records of both alliances, as "apply" and "receive".</param>
    /// <param name="choice">The "uidk" of the chosen leader and the "gid" of the alliance whose name was chosen, if
    /// there is a choice yet.</param>
    protected void ShowMerger(JsonTree unions, JsonTree? choice, bool isLocked)
    {
        m_unions = unions;
        // Reads ReceiverUnion, so m_unions must be set first. A choice that doesn't match the
        // receiver selects the applicant.
        m_selectLeader = choice?.GetString("uidk") == ReceiverUnion.GetString("uidk") ? Receiver : Applicant;
        m_selecrUnionData = choice?.GetString("gid") == ReceiverUnion.GetString("gid") ? Receiver : Applicant;
        UpdateUnionUI(xSubObject("ContainerApply"), ApplicantUnion);
        UpdateUnionUI(xSubObject("ContainerAccept"), ReceiverUnion);
        SetLocked(isLocked);
    }

    protected void SetLocked(bool isLocked)
    {
        m_isLocked = isLocked;
        UpdateSelectedData();
    }

    /// <summary>
    /// Searches two tables and returns null if neither has the wonder. UpdateUnionUI drops such
    /// wonders first, and the later calls that assume a row, including those in FormatEffects, rely
    /// on that.
    /// </summary>
    private static JsonTree? FindWonderRow(JsonTree wonder) =>
        ConfigManager.GetConfig("kelda_wonder_coordinate", wonder.GetString("wonderId"))
        ?? ConfigManager.GetConfig("ancient_wonder_coordinate", wonder.GetString("wonderId"));

    private static IEnumerable<string> FormatEffects(JsonTree wonder) => FindWonderRow(wonder)!.GetInt("type") != Temple
        ? TitleController.GetEffectsDesc(wonder.GetString("wonderId"), 0)
        : wonder.GetIntList("buff_ids")
            .Select(static id => WorldController.GetTempleBuff(ConfigManager.GetConfig("temple_buff"), $"{id}"))
            .SelectMany(static buff => UnionTexts.FormatBuffs(buff ?? JsonTree.Empty, "0.##%"));

    private static void UpdateUnionUI(SceneObject card, JsonTree union)
    {
        // Splits the wonders: checkpoints are only counted, the others get a row of their own.
        // With 2 checkpoints and 1 temple the card has 4 rows, the third with the value 2. A
        // lookup returns an empty group for a missing key, so the count can be 0.
        var wonders = union.GetSubJsonTreeList("wonder").Where(static wonder => FindWonderRow(wonder) is not null)
            .ToLookup(static wonder => FindWonderRow(wonder)!.GetInt("type") == Checkpoint);
        List<(string Key, string Value)> facts =
        [
            ("clan_number", UnionTexts.FormatMemberCount(union)), ("combine_appli_06", union.GetString("flag")),
            ("combine_appli_07", $"{wonders[true].Count()}"),
            .. wonders[false].Select(static wonder =>
                (FindWonderRow(wonder)!.GetString("name_key"), string.Join('\n', FormatEffects(wonder)))),
        ];
        card.SetSprite("crest", union.GetString("g_img", "null"));
        card.SetText("unionName", UnionTexts.FormatTaggedName(union));
        card.GetWidget<XList>("facts").Refill(facts, static (row, fact) =>
        {
            row.SetText("key", NameValue(fact.Key, ""));
            row.SetText("value", fact.Value);
        });
    }

    private JsonTree GetUnion(string side) => m_unions.GetSubJsonTree(side) ?? JsonTree.Empty;

    /// <summary>
    /// Takes the field by reference, so one method serves both choices. While the screen is locked,
    /// taps change nothing.
    /// </summary>
    private void Select(ref string choice, string side)
    {
        if (m_isLocked)
            return;
        choice = side;
        UpdateSelectedData();
    }

    private void UpdateSelectedData()
    {
        foreach (var side in s_sides)
        {
            Draw("ContainerUnionLeader", side, "cu_name", m_selectLeader == side);
            Draw("ContainerUnionData", side, "g_name", m_selecrUnionData == side);
        }

        void Draw(string pair, string side, string key, bool isChosen)
        {
            var option = xSubObject($"{pair}/{side}");
            option.SetText("Label", UnionTexts.FormatTaggedName(GetUnion(side), key));
            option.SetActive("check", isChosen);
            // Dims an option only if the choice is locked and fell on the other side; while the
            // choice is open, both stay at full opacity.
            option.Need<Widget>().Alpha = m_isLocked && !isChosen ? 0.5f : 1;
        }
    }
}
