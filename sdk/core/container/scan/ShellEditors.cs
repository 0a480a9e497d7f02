namespace Tarvik.Core;

/// <summary>Changes the proposed services before any of them is built.</summary>
public interface ISingletonShellEditor : ISingletonLogic
{
    void EditSingletonsShells(List<ISingletonShell> shells);
}

/// <summary>Switches another module's services off without touching that module.</summary>
public interface ISingletonShellSourceDisabler : ISingletonShellEditor
{
    IEnumerable<Type> DisablingSources { get; }

    void ISingletonShellEditor.EditSingletonsShells(List<ISingletonShell> shells) =>
        shells.RemoveAll(shell => DisablingSources.Contains(shell.SourceType));
}

public sealed class NoAutoCreateMySingletonImplementShellDisabler : ISingletonShellEditor
{
    public int Priority => -1;

    public void EditSingletonsShells(List<ISingletonShell> shells) => shells.RemoveAll(shell =>
        shell is MonoSingletonShell or ConstructorSingletonShell && shell.SourceType.IsDefined(typeof(NoAutoCreateAttribute), true));
}
