namespace Movra.Game;

// Presets: formations that the player has saved.
public partial class UISelectArmyToMarch
{
    private const int RenamePreset = 2;

    private JsonTree presetData = [];

    /// <summary>The number of the selected preset; 0 for none.</summary>
    private int profileId
    {
        get;
        set
        {
            field = value;
            ShowPresetName();
        }
    }

    private XPopupPanel PresetPopup => xWidget<XPopupPanel>("ProfilePanel");

    private static IEnumerable<(int Vip, int PresetCount)> VipPresets =>
        ConfigManager.GetConfig("payment_vip_effect").Rows()
            .Select(level =>
                (int.Parse(level.Id, CultureInfo.InvariantCulture), level.Row.GetInt("vip_effect.hero_preset")));

    public static int GetMaxPage() => 1 + VipPresets.Max(level => level.PresetCount);

    /// <param name="vip_lv">The VIP level that unlocks the preset; -1 if no level does.</param>
    public static bool CheckPresetUnlock(int n, out int vip_lv)
    {
        vip_lv = n == 1
            ? 0
            : VipPresets.Where(level => level.PresetCount == n - 1).Select(level => level.Vip).FirstOrDefault(-1);
        return vip_lv >= 0 && Lord.vip_level >= vip_lv;
    }

    private void ShowPresetName() =>
        SetText("ProfileId", profileId < 1 ? Text("word_presetUnselected") : Markup.Escape(PresetName(profileId)));

    private string PresetName(int n) =>
        presetData.GetString($"marchProfileName.{n}") is { Length: > 0 } name ? name : Text("word_preset") + n;

    private void BindPresets() => PresetPopup.Init(
        FindChild("PopupBtn"), new XUIEventCallback(this, _ => UpdateProfileList()),
        new XUIEventCallback(this, _ => SetSprite("PopupArrow", "down")));

    private void UpdateProfileList()
    {
        SetSprite("PopupArrow", "up");
        List("ProfileList").Fill(Enumerable.Range(1, GetMaxPage()), (row, n) =>
        {
            var (heroes, soldiers) =
                (presetData.GetStringList($"heroMarchProfile.{n}"),
                    presetData.GetSubJsonTree($"soliderMarchProfile.{n}"));
            var isOpen = CheckPresetUnlock(n, out var vip);
            var isFilled = isOpen && (heroes.Count > 0 || soldiers is { IsEmpty: false });
            row.SetText("ProName", Markup.Escape(PresetName(n)));
            row.SetActive("lock", !isOpen);
            row.SetActive("usingLbl", n == profileId);
            var button = Bind("AddBtn", n != profileId, () =>
            {
                if (!isOpen)
                    ShowMessage(vip < 1 ? "word_locked" : $"VIP.{vip} {Text("word_unlock")}");
                else if (isFilled)
                    SetHeroSoliderJt(n, heroes, presetData.GetString($"lordMarchProfile.{n}"), soldiers);
                else
                    ShowConfirm(profileId < 1
                        ? Text("preset_tips1", n)
                        : Text("preset_tips4", Markup.Escape(PresetName(profileId))), () =>
                            SavePreset(n));
            });
            button.SetButtonSpriteName(isFilled ? "btn_lvse" : "btn_chengse");
            button.SetText(!isOpen ? "" : Text(isFilled ? "word_use" : "word_addNew"));
            Bind("XBtn", isFilled, () =>
                ShowConfirm(Text("preset_tips5", Markup.Escape(PresetName(n))), () => ClearPreset(n)));
            Bind("NameBtn", isFilled, () => UIGeniusPageChangeName.Show(n, PresetName(n), RenamePreset, renamed =>
            {
                presetData.SetString($"marchProfileName.{n}", renamed.GetString("name"));
                ShowPresetName();
                PresetPopup.Show();
            }));

            Button Bind(string name, bool isShown, Action act)
            {
                row.SetActive(name, isShown);
                row.GetWidget<Button>(name).SetListener(() =>
                {
                    PresetPopup.Close();
                    act();
                });
                return row.GetWidget<Button>(name);
            }
        });
    }

    private void SavePreset(int n)
    {
        if (!Check(curSoldierCount > 0 || !selectToPlayHero.IsEmpty, "msg_hero_failed"))
        {
            PresetPopup.Show();
            return;
        }
        var soldiers = new JsonTree();
        m_rows.ForEach(row => soldiers[row.Id] = row.Count);
        Heroes.SetHeroMarchProfile(n, selectToPlayHero.GetKeys(), soldiers, 0,
            reply => (presetData, profileId) = (reply, n), true);
    }

    private void ClearPreset(int n) => Heroes.SetHeroMarchProfile(n, [], [], 1, reply =>
    {
        (presetData, profileId) = (reply, profileId == n ? 0 : profileId);
        ShowMessage("msg_clean_success");
    }, false);

    private void SetHeroSoliderJt(int n, List<string> heroes, string lordHero, JsonTree? soldiers)
    {
        var choice = Selection(n, heroes.Where(hero => !IsAway(hero)));
        choice.SetSubJsonTree("solider.solider", soldiers ?? []);
        var lastAway = heroes.FindLast(IsAway);
        if (heroes.Count > 0 && lordHero != "" && lordHero != Lord.lordHero && !heroes.Contains(Lord.lordHero))
            ShowConfirm(Text("word_join_02"), Apply);
        else if (lastAway == Lord.lordHero)
            ShowConfirm(Text("word_join_01"), Apply);
        else if (Check(lastAway == null, "msg_hero_preset"))
            Apply();

        void Apply() => UpdateSelectToPlayHero(choice);
    }
}
