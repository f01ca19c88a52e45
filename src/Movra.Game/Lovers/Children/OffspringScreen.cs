using static Movra.Game.LoverController;

namespace Movra.Game;

/// <summary>
/// Base class of the screens that list the player's children or knights. The selected child or knight can be taught.
/// </summary>
public abstract class OffspringScreen : LoverScreen
{
    private const string NamingPurpose = "ChildName";
    private const int SlotWidth = 110;

    private string m_rememberedId = "";

    /// <summary>The listed children or knights. Those who can be taught now come first.</summary>
    protected List<JsonTree> Children { get; private set; } = [];

    /// <summary>The selected child or knight; an empty tree while an empty slot is selected.</summary>
    protected JsonTree Selected => Children.ElementAtOrDefault(SelectedIndex) ?? JsonTree.Empty;

    protected string SelectedId => Selected.GetString("OffspringId");

    /// <summary>
    /// The number of this list in requests: 1 for children, 2 for single knights, 3 for married knights.
    /// </summary>
    protected abstract int ListType { get; }

    private int SelectedIndex { get; set; }

    private ScrollView Strip => xWidget<ScrollView>("strip");

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        StopVoice();
    }

    /// <summary>Shows the new rank of a child or knight.</summary>
    public virtual void ChildKngiht(JsonTree knighted) => UILoverChildKnight.Show(knighted.GetString("id"));

    /// <summary>Updates everything that shows the selected child or knight.</summary>
    [Callable]
    public abstract void UpdateSelected();

    protected static string GetLevelText(JsonTree child) => Text("Maincity_63") + child.GetInt("Level");

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OnceBtn", () =>
        {
            Lovers.RequestCulture(SelectedId);
            xWidget<XModelPreviewer>("childModel").PlayAnimation("Happy");
            Talk();
        });
        OnTap("AllBtn", () => Lovers.RequestCultureAll(ListType));
        OnTap("RestoreBtn", () =>
        {
            var id = SelectedId;
            UIUseLoverItem.Show(TRAIN_ITEM, Lovers.MaxUseTrainNum(id),
                choice => Lovers.RequestRestore(id, choice.GetInt("num")));
        });
        OnTap("AllRestoreBtn", RefillAllLessons);
        OnTap("KinghtBtn", Knight);
        OnTap("ChangeNameBtn", () => UIResetLordGenius.Show("CHILD_CN1", NamingPurpose, ShowNameDialog));
        OnTap("leftBtn", () => Strip.ScrollBy(new Vector2(SlotWidth, 0)));
        OnTap("rightBtn", () => Strip.ScrollBy(new Vector2(-SlotWidth, 0)));
        xSubObject("childModel").SetListener(Talk, "NULL");
        RedrawOn(OnOffspringChanged, "ladyInfo.OffspringList");
    }

    /// <summary>Fills the strip of portraits again, selects the first one and scrolls to it.</summary>
    protected void ResetStrip()
    {
        (SelectedIndex, m_rememberedId) = (0, "");
        SetActive("talk", false);
        RebuildStrip();
        Strip.ResetPosition();
    }

    protected void Greet(string clip)
    {
        PlayVoice(clip);
        RunAfter(2, Talk);
    }

    protected abstract void RebuildStrip();

    /// <summary>
    /// Fills the strip with the portraits of children. The same child stays selected, even if the order changes.
    /// </summary>
    /// <param name="slotCount">The number of slots for children, including empty ones.</param>
    /// <param name="onExtraSlot">Called when the extra slot with a plus sign is tapped; null for no extra slot.</param>
    protected void FillStrip(List<JsonTree> children, int slotCount, Action? onExtraSlot)
    {
        Children = [.. children.OrderByDescending(static child => Lovers.HasLessons(child) && !IsAtLevelLimit(child))];
        var rememberedIndex = Children.FindIndex(child => child.GetString("OffspringId") == m_rememberedId);
        var totalSlots = slotCount + (onExtraSlot is null ? 0 : 1);
        xWidget<XList>("list").Fill(Enumerable.Range(0, totalSlots), (slot, i) =>
        {
            var child = Children.ElementAtOrDefault(i);
            slot.SetActive("add", i == slotCount);
            slot.SetActive("lvBg", i < slotCount);
            slot.SetActive("tips", child is not null && IsProposing(child));
            slot.SetText("lvBg", child is null ? Text("child_3") : GetLevelText(child));
            slot.SetGuideCount(
                child is not null && CanLearn(child) ? Lovers.GetChildTrainTimes(child.GetString("OffspringId")) : 0);
            if (child is not null)
                ShowPortrait(slot, child);
            slot.SetListener(i == slotCount ? onExtraSlot : () => Select(i));
        });
        SetActive("leftBtn", totalSlots > 5);
        SetActive("rightBtn", totalSlots > 5);
        Select(rememberedIndex >= 0 ? rememberedIndex : Math.Clamp(SelectedIndex, 0, Math.Max(0, slotCount - 1)));
    }

    protected void ShowNameDialog() => UIStrongestUnionChangeName.Show(NamingPurpose, SelectedId);

    protected void ShowSelected(string infoLabel, string kindKey)
    {
        var child = Selected;
        ShowChild(xWidget<XModelPreviewer>("childModel"), child);
        SetActive("nameSp", child.GetString("OffspringName") != "");
        SetText("nameSp", Escaped(child, "OffspringName"));
        xSubObject("nameSp").SetSprite("Gender", GenderIcon(child));
        SetText(infoLabel, string.Join(
            '\n', NameValue("child_8", Lovers.NameOf(child.GetString("MumId"))),
            NameValue("marriage_12", GetLevelText(child)),
            NameValue(kindKey, Text(child.GetString("OffspringType"))), GetChildSKillString(child)));
    }

    protected void ShowLessons(bool canTeachAll, bool canRefillAll)
    {
        var lessons = Lovers.GetChildTrainTimes(SelectedId);
        SetActive("OnceBtn", lessons > 0);
        SetActive("AllBtn", lessons > 0 && canTeachAll);
        SetActive("RestoreBtn", lessons == 0);
        SetActive("AllRestoreBtn", lessons == 0 && canRefillAll);
        xSubObject("OnceBtn").SetGuideCount(lessons);
        ShowProgress(Object, "progress", Selected.GetInt("Exp"), ChildRow(Selected).GetInt("train_up"));
        if (lessons == 0)
            xWidget<XCountdown>("RestoreBtn").StartCountdown(Lovers.TrainRecoverRemainning(SelectedId),
                XCountdown.MODE.H_M_S, null, false);
    }

    private static bool CanLearn(JsonTree child) =>
        child.GetString("OffspringName") != "" && !IsAtLevelLimit(child) && !IsProposing(child);

    private void Select(int index)
    {
        SelectedIndex = index;
        m_rememberedId = SelectedId;
        foreach (var (i, slot) in xWidget<XList>("list").Index())
            slot.Object.SetActive("selected", i == index);
        UpdateSelected();
    }

    private void OnOffspringChanged()
    {
        RebuildStrip();
        foreach (var child in Children.Where(static child => child.GetInt("uplv") > 0))
        {
            ShowMessage(FormatSkill(child, GetSkill(child).GetFloat("point_add") * child.GetInt("uplv") * 100));
            child["uplv"] = 0;
        }
    }

    private void Talk()
    {
        if (!Selected.IsEmpty)
            Say(FirstKey("normal_talk"), FirstKey("normal_sound"));

        string FirstKey(string list) => ChildRow(Selected).GetString(list + ".0.key");
    }

    private void RefillAllLessons()
    {
        System.Text.Json.Nodes.JsonArray ids =
            [.. Children.Where(CanLearn).Select(static child => child.GetString("OffspringId"))];
        UIUseItem.Show(TRAIN_ITEM, ids.Count, _ => Lovers.RequestRestoreAll(ids.ToJsonString()), 0);
    }

    private void Knight()
    {
        var id = SelectedId;
        var seals = ChildRow(Selected).GetInt("need_seal");
        if (seals < 1)
            Lovers.requestKnighted(id, ChildKngiht);
        else
            UIUseItem.Show(SEAL_ITEM, seals, _ => Lovers.requestKnighted(id, ChildKngiht), 0);
    }
}
