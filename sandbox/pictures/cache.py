"""Keeps what each drawing job wrote, so that only changed pictures are drawn again.

A job is (function, folder, *arguments). Its key covers the arguments, the tables among them, the sources of the modules
that it uses, and the files that those modules list in `INPUTS`.
"""
import ast
import functools
import hashlib
import io
import os
import pathlib
import pickle
import shutil
import sys
import tempfile

import sheets
from kinds import KINDS

ROOT = pathlib.Path(__file__).parent


def source_of(name):
    """The file of one of our own modules, or None."""
    path = ROOT / name.replace(".", "/")
    return next((file for file in (path.with_name(path.name + ".py"), path / "__init__.py") if file.is_file()), None)


@functools.cache
def imports_of(name):
    package = name.split(".") if source_of(name).name == "__init__.py" else name.split(".")[:-1]
    names = set()
    for node in ast.walk(ast.parse(source_of(name).read_bytes())):
        if isinstance(node, ast.Import):
            names.update(alias.name for alias in node.names)
        elif isinstance(node, ast.ImportFrom):
            parts = package[: len(package) - node.level + 1] if node.level else []
            base = ".".join(parts + ([node.module] if node.module else []))
            names.update([base], (f"{base}.{alias.name}" for alias in node.names))
    return {name for name in names if name and source_of(name)}


class JobPickler(pickle.Pickler):
    """Serializes a job and notes the modules that it uses."""

    def __init__(self, file):
        super().__init__(file)
        self.fast = True  # the same bytes for equal values, whether or not they are one object
        self.modules = set()

    def persistent_id(self, value):
        if isinstance(value, pathlib.Path):
            return value.name, list(sheets.read_table(value)) if ROOT / "tables" in value.parents else value.read_bytes()
        if isinstance(value, sheets.Picture):
            self.modules.add(KINDS[value.kind].__module__)
        self.modules.add(getattr(value, "__module__", None) or "builtins")
        return None


def key_of(work, arguments):
    data = io.BytesIO()
    pickler = JobPickler(data)
    pickler.dump((work, arguments))
    modules, waiting = set(), [name for name in pickler.modules if source_of(name)]
    while waiting:
        if (name := waiting.pop()) not in modules:
            modules.add(name)
            waiting.extend(imports_of(name))
    for name in sorted(modules):
        for file in (source_of(name), *getattr(sys.modules.get(name), "INPUTS", ())):
            data.write(file.read_bytes())
    return hashlib.sha1(data.getvalue()).hexdigest()


def run(job):
    """Runs the job or takes its files from the cache, and returns what it returned."""
    work, folder, *arguments = job
    cache = pathlib.Path(os.environ.get("PICTURE_CACHE", f"{folder}.cache"))
    entry = cache / key_of(work, arguments)
    if not entry.exists():
        cache.mkdir(parents=True, exist_ok=True)
        with tempfile.TemporaryDirectory(dir=cache) as scratch:
            fresh = pathlib.Path(scratch) / "entry"
            (fresh / "files").mkdir(parents=True)
            (fresh / "result").write_bytes(pickle.dumps(work(fresh / "files", *arguments)))
            try:
                fresh.rename(entry)
            except OSError:
                if not entry.exists():  # otherwise another process has drawn the same
                    raise
    shutil.copytree(entry / "files", folder, dirs_exist_ok=True)
    return pickle.loads((entry / "result").read_bytes())
