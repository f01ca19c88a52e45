using static Movra.Game.LoverController;

namespace Movra.Game;

/// <summary>Base of the screens with a strip of children or knights, of whom one is shown and taught.</summary>
public abstract class OffspringScreen : LoverScreen
{
    private const string Naming = "ChildName";
    private const int SlotStep = 110;

    private string m_rememberedId = "";

    /// <summary>Those who can be taught now come first.</summary>
    protected List<JsonTree> Children { get; private set; } = [];

    /// <summary>Empty while an empty bed is chosen.</summary>
    protected JsonTree Selected => Children.ElementAtOrDefault(SelectedIndex) ?? JsonTree.Empty;

    protected string SelectedId => Selected.GetString("OffspringId");

    /// <summary>The type of the request that teaches all who are listed.</summary>
    protected abstract int ListType { get; }

    private int SelectedIndex { get; set; }

    private ScrollView Strip => xWidget<ScrollView>("strip");

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Hush();
    }

    public virtual void ChildKngiht(JsonTree knighted) => UILoverChildKnight.Show(knighted.GetString("id"));

    /// <summary>Fills all that tells of the chosen one.</summary>
    [Callable]
    public abstract void UpdateSelected();

    protected static string LevelOf(JsonTree child) => Text("Maincity_63") + child.GetInt("Level");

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
                answer => Lovers.RequestRestore(id, answer.GetInt("num")));
        });
        OnTap("AllRestoreBtn", RestoreAll);
        OnTap("KinghtBtn", Knight);
        OnTap("ChangeNameBtn", () => UIResetLordGenius.Show("CHILD_CN1", Naming, GiveName));
        OnTap("leftBtn", () => Strip.ScrollBy(new Vector2(SlotStep, 0)));
        OnTap("rightBtn", () => Strip.ScrollBy(new Vector2(-SlotStep, 0)));
        xSubObject("childModel").SetListener(Talk, "NULL");
        RedrawOn(OnOffspringChanged, "ladyInfo.OffspringList");
    }

    /// <summary>Begins with the first of the list.</summary>
    protected void BeginAnew()
    {
        (SelectedIndex, m_rememberedId) = (0, "");
        SetActive("talk", false);
        Rebuild();
        Strip.ResetPosition();
    }

    protected void Greet(string clip)
    {
        Voice(clip);
        After(2, Talk);
    }

    protected abstract void Rebuild();

    /// <summary>The choice follows its child when the order changes.</summary>
    /// <param name="places">How many slots can be chosen.</param>
    /// <param name="onSpare">Gives the strip one more slot, with a plus.</param>
    protected void FillStrip(List<JsonTree> children, int places, Action? onSpare)
    {
        Children = [.. children.OrderByDescending(static child => Lovers.HasLessons(child) && !IsAtLimit(child))];
        var remembered = Children.FindIndex(child => child.GetString("OffspringId") == m_rememberedId);
        var slots = places + (onSpare is null ? 0 : 1);
        xWidget<XList>("list").Fill(Enumerable.Range(0, slots), (slot, i) =>
        {
            var child = Children.ElementAtOrDefault(i);
            slot.SetActive("add", i == places);
            slot.SetActive("lvBg", i < places);
            slot.SetActive("tips", child is not null && IsProposing(child));
            slot.SetText("lvBg", child is null ? Text("child_3") : LevelOf(child));
            slot.SetGuideCount(
                child is not null && CanLearn(child) ? Lovers.GetChildTrainTimes(child.GetString("OffspringId")) : 0);
            if (child is not null)
                PaintChild(slot, child);
            slot.SetListener(i == places ? onSpare : () => Select(i));
        });
        SetActive("leftBtn", slots > 5);
        SetActive("rightBtn", slots > 5);
        Select(remembered >= 0 ? remembered : Math.Clamp(SelectedIndex, 0, Math.Max(0, places - 1)));
    }

    protected void GiveName() => UIStrongestUnionChangeName.Show(Naming, SelectedId);

    protected void ShowSelected(string infoLabel, string kindKey)
    {
        var child = Selected;
        ShowChild(xWidget<XModelPreviewer>("childModel"), child);
        SetActive("nameSp", child.GetString("OffspringName") != "");
        SetText("nameSp", Escaped(child, "OffspringName"));
        xSubObject("nameSp").SetSprite("Gender", GenderIcon(child));
        SetText(infoLabel, string.Join(
            '\n', NameValue("child_8", Lovers.NameOf(child.GetString("MumId"))),
            NameValue("marriage_12", LevelOf(child)),
            NameValue(kindKey, Text(child.GetString("OffspringType"))), GetChildSKillString(child)));
    }

    protected void ShowLessons(bool mayTeachAll, bool mayRefillAll)
    {
        var lessons = Lovers.GetChildTrainTimes(SelectedId);
        SetActive("OnceBtn", lessons > 0);
        SetActive("AllBtn", lessons > 0 && mayTeachAll);
        SetActive("RestoreBtn", lessons == 0);
        SetActive("AllRestoreBtn", lessons == 0 && mayRefillAll);
        xSubObject("OnceBtn").SetGuideCount(lessons);
        ShowProgress(Object, "progress", Selected.GetInt("Exp"), ChildRow(Selected).GetInt("train_up"));
        if (lessons == 0)
            xWidget<XCountdown>("RestoreBtn").StartCountdown(Lovers.TrainRecoverRemainning(SelectedId),
                XCountdown.MODE.H_M_S, null, false);
    }

    private static bool CanLearn(JsonTree child) =>
        child.GetString("OffspringName") != "" && !IsAtLimit(child) && !IsProposing(child);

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
        Rebuild();
        foreach (var child in Children.Where(static child => child.GetInt("uplv") > 0))
        {
            ShowMessage(SkillText(child, SkillOf(child).GetFloat("point_add") * child.GetInt("uplv") * 100));
            child["uplv"] = 0;
        }
    }

    private void Talk()
    {
        if (!Selected.IsEmpty)
            Say(FirstKey("normal_talk"), FirstKey("normal_sound"));

        string FirstKey(string list) => ChildRow(Selected).GetString(list + ".0.key");
    }

    private void RestoreAll()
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
