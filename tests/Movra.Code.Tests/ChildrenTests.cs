/*
 * Runs ChildrenGenerator on a small sample of screens and checks which child names it records for
 * each class. The sample passes names through extension methods, inherited methods, a constant, a
 * conditional and a local function. The attributes in the generated source are then turned into
 * short lines and compared with the expected list.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Movra.Generators;

namespace Movra.Code.Tests;

/// <summary>What the packer asks of templates is what the code of their components looks for.</summary>
public sealed class ChildrenTests
{
    [Fact]
    public void Names_are_followed_through_helpers_to_where_a_child_is_needed()
    {
        // Each call covers one rule. Both branches of the conditional count, "maybe" is left out
        // because FindDeep may find nothing, and the interpolated "slot" name is left out too.
        // "close" reaches both screens through the inherited OnStart, but "price" only Till, which
        // alone calls ShowPrice. The abstract Screen gets no entries itself.
        const string code = """
            static class Views
            {
                public static T GetWidget<T>(this SceneObject go, string path) => go.Need(path).NeedInChildren<T>();
                public static void Put(this SceneObject go, string label, object text) => go.GetWidget<Label>(label).Text = $"{text}";
            }
            abstract class Screen : Component
            {
                protected const string Close = "close";
                protected override void OnStart() => OnTap(Close, Leave);
                protected void OnTap(string name, Action act) => Object.Need(name).SetListener(act);
                protected T xWidget<T>(string name) => Object.GetWidget<T>(name);
                protected void ShowPrice() => Object.Put("price", 1);
            }
            class Shop : Screen
            {
                void Draw()
                {
                    xWidget<XList>(isOpen ? "goods" : "empty").Fill(row => row.Put("name", ""));
                    Object.FindDeep("maybe")?.SetActive(true);
                    xWidget<Label>($"slot{1}");
                    Show("clock");
                    void Show(string name) => Object.Need(name).SetActive(true);
                }
            }
            class Till : Screen
            {
                void Draw() => ShowPrice();
            }
            """;

        // The compilation has no references, so types such as SceneObject and Label stay
        // unresolved, and the generator has to cope with that. Single also requires that it
        // produces exactly one source file.
        var made = CSharpGeneratorDriver.Create(new ChildrenGenerator())
            .RunGenerators(CSharpCompilation.Create("game", [CSharpSyntaxTree.ParseText(code)]))
            .GetRunResult().GeneratedTrees.Single();

        // The order of the attributes matters here. Each line holds class, child, component type
        // and owner. A null type leaves two spaces, as in "Shop clock  own". "row" marks a child
        // sought in a list's row instead of in the screen's own object.
        Assert.Equal(
            [
                "Shop clock  own", "Shop close  own", "Shop empty XList own", "Shop goods XList own",
                "Shop name Label row",
                "Till close  own", "Till price Label own",
            ],
            made.GetRoot().DescendantNodes().OfType<Microsoft.CodeAnalysis.CSharp.Syntax.AttributeSyntax>()
                .Select(static need =>
                    need.ArgumentList!.Arguments.Select(static given => given.ToString().Trim('"')).ToList())
                .Select(static need =>
                    $"{need[0]} {need[1]} {(need[2] == "null" ? "" : need[2])} {(need[3] == "true" ? "own" : "row")}"));
    }
}
